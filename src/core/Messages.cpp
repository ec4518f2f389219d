#include "core/Messages.h"

#include "core/Goods.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"
#include "storage/GameSettings.h"

namespace {

constexpr Value kHour = 3'600'000;

Value lifeOf(FieldView message) {
  if (message["rewardClaimed"].b()) return kHour;
  if (message["rewardClaimed"] && message["msgType"] == "BroCityRewards") return 12 * kHour;
  return 48 * kHour;
}

void grant(DataEngine& i, FieldView message) {
  i.goods.grantMessage(message["rewards"]);
  if (!message.HasField("hotfix")) return;
  for (FieldView fix : message["hotfix"]) {
    i.gameSettings.hotfix(fix);
    i.sync.setPath(fix["key"].text());
  }
  i.d.db.setAllWritable();
}

// True: the server need not send it again.
bool takeHidden(DataEngine& i, FieldView message, std::string_view umid) {
  if (std::string key = message["syncKey"].text(); !key.empty()) {
    if (i.ramSynckeys.HasField(key)) return false;  // not on disk yet
    if (!i.d.db["playerInfo"]["syncKeys"].HasField(key)) {
      i.platform.log.info("sync data ", key);
      i.goods.reduce(message["reduceData"]);
      i.ramSynckeys[key] = i.d.serverTime;
      return false;
    }
  }
  if (i.sync.isFirst(umid)) grant(i, message);
  return true;
}

}  // namespace

void fileMessage(DataEngine& i, FieldView message) {
  Field interact = i.d.db["interact"];
  interact.AddField("messages", DataTree::arr());
  for (FieldView filed : FieldView(interact)["messages"])
    if (filed["umid"] == message["umid"]) return;
  interact["messages"].Add(message);
  i.badges.newMsgReceieved = true;
}

void takeMessages(DataEngine& i, FieldView messages) {
  BSONObject confirmed = BSONObject::arr();
  bool hasMail = false;
  for (FieldView message : messages) {
    i.platform.guard("message", [&] {
      std::string umid = message.at("umid").text();
      if (message.HasField("hide")) {
        if (takeHidden(i, message, umid)) confirmed.Add(umid);
      } else {
        if (i.sync.isFirst(umid)) fileMessage(i, message);  // one that was thrown away stays away
        confirmed.Add(umid);
        hasMail = true;
      }
    });
  }
  if (hasMail) trimMessages(i);
  if (confirmed.Count() > 0) i.r.request(service::confirmMessage, std::move(confirmed));
}

void trimMessages(DataEngine& i) {
  Field messages = i.d.db["interact"]["messages"];
  for (Value n = messages.Count(); n-- > 0;) {
    FieldView message = messages[n];
    if (message["timeStamp"].GetNumber() < i.d.serverTime - lifeOf(message)) messages.RemoveAt(n);
  }
  Value most = i.d.db["gameSettings"]["messageTrim"].GetNumber(messages.Count());
  while (messages.Count() > std::max<Value>(0, most)) messages.RemoveAt(0);
}
