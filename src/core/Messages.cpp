#include "core/Messages.h"

#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "net/RemoteDatabaseX.h"
#include "storage/Database.h"
#include "storage/GameSettings.h"

namespace {

Value lifeOf(FieldView message) {
  if (message["rewardClaimed"].b()) return kHour;
  if (message["rewardClaimed"] && message["msgType"] == "BroCityRewards") return 12 * kHour;
  return 48 * kHour;
}

// What he can collect waits from when he gets it: he may have been away since it was sent.
Value sinceWhen(FieldView message) {
  Value sent = message["timeStamp"].GetNumber();
  return canClaim(message) ? std::max(sent, message["arrived"].GetNumber()) : sent;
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

// Its key is trimmed a day after the time that it has: so it lives longer than any letter.
void keepAway(DataEngine& i, std::string_view umid) {
  putAt(i.d.db, "playerInfo.syncKeys.#", safeAdd(i.d.serverTime, kDay), umid);
}

// On the device that has collected it a letter can be read on.
bool isDoneElsewhere(const DataEngine& i, FieldView message) {
  return !message["rewardClaimed"].b() && i.d.db["playerInfo"]["syncKeys"].HasField(message["umid"].text());
}

// The device writes the letter of the nations' last result itself, and does so anew until this is known.
void rememberResult(DataEngine& i, FieldView message) {
  Field playerInfo = i.d.db["playerInfo"];
  FieldView result = FieldView(i.d.db)["councils"]["current"]["policies"]["nationMission"];
  FieldView token = result[playerInfo["nation"].str() + "Token"];
  if (message["msgType"] == "NationMission" && token && token == message["umid"])
    playerInfo["activeNationToken"] = token;
}

Value placeOf(const DataEngine& i, std::string_view umid) {
  FieldView messages = i.d.db["interact"]["messages"];
  for (Value n = 0; n < messages.Count(); ++n)
    if (messages[n]["umid"] == umid) return n;
  return -1;
}

}  // namespace

void fileMessage(DataEngine& i, FieldView message) {
  Field interact = i.d.db["interact"];
  interact.AddField("messages", DataTree::arr());
  if (isDoneElsewhere(i, message)) return;
  i.badges.newMsgReceieved = true;
  if (Value place = placeOf(i, message["umid"].text()); place >= 0) {  // it came with all his data
    if (FieldView arrived = message["arrived"]) interact["messages"][place]["arrived"] = arrived;
    return;
  }
  BSONObject letter = message;
  letter.AddField("arrived", i.d.serverTime);
  interact["messages"].Add(letter);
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

FieldView getMessageByUMID(const DataEngine& i, std::string_view umid) {
  return i.d.db["interact"]["messages"][placeOf(i, umid)];
}

bool canClaim(FieldView message) { return message["rewards"].Count() > 0 && !message["rewardClaimed"].b(); }

bool claimMessage(DataEngine& i, std::string_view umid) {
  Field message = Field(i.d.db)["interact"]["messages"][placeOf(i, umid)];
  if (!canClaim(message)) return false;
  message["rewardClaimed"] = true;
  keepAway(i, umid);
  rememberResult(i, message);
  i.goods.grantMessage(message["rewards"], Goods::Telling::toasts);
  return true;
}

void deleteMessageByUMID(DataEngine& i, std::string_view umid) {
  Value place = placeOf(i, umid);
  if (place < 0) return;
  Field messages = i.d.db["interact"]["messages"];
  keepAway(i, umid);
  rememberResult(i, messages[place]);
  messages.RemoveAt(place);
  i.d.syncLocalDB();
}

Value messageUntil(FieldView message) { return safeAdd(sinceWhen(message), lifeOf(message)); }

void trimMessages(DataEngine& i) {
  Field messages = i.d.db["interact"]["messages"];
  auto drop = [&](Value place) {
    rememberResult(i, messages[place]);
    messages.RemoveAt(place);
  };
  for (Value n = messages.Count(); n-- > 0;) {
    FieldView message = messages[n];
    if (messageUntil(message) < i.d.serverTime || isDoneElsewhere(i, message)) drop(n);
  }
  Value most = i.d.db["gameSettings"]["messageTrim"].GetNumber(messages.Count());
  while (messages.Count() > std::max<Value>(0, most)) drop(0);
}
