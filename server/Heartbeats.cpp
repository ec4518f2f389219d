#include "server/Heartbeats.h"

#include "server/Call.h"

namespace {

BSONObject update(Call& call) {
  BSONObject playerUpdate{{"serverTime", call.realm.time.now()},
                          {"battles", BSONObject::obj()},
                          {"newBattles", BSONObject::arr()},
                          {"newFriendRequest", false},
                          {"newFriendGift", false},
                          {"newMsg", false}};
  return {{"request", "success"}, {"playerUpdate", std::move(playerUpdate)}};
}

// The player has signed in elsewhere since: what this device has is old.
BSONObject heartbeatInit(Call& call) {
  Field account = call.realm.store.change(record::account, call.uuid);
  if (call.body["playerData"]["lastServerTime"].GetNumber() < account["loginTime"].GetNumber())
    return {{"needResync", true}};
  account["session"] = call.session.id;
  return update(call);
}

BSONObject heartbeat(Call& call) {
  FieldView account = call.realm.store.read(record::account, call.uuid);
  return account["session"] == call.session.id ? update(call) : failed("multiLogin");
}

}  // namespace

void addHeartbeats(Realm& realm) {
  realm.services[service::heartbeatInit.name] = heartbeatInit;
  realm.services[service::heartbeat.name] = heartbeat;
}
