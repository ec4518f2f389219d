// One request for a service, and what answers it: a function in the file of its feature.
//
//   realm.services[service::updateGem.name] = [](Call& call) {
//     call.changePlayer()["playerInfo"]["gem"] = call.body["gem"];
//     return success();
//   };
//
// What a function has changed in the store is on disk before
// its answer leaves: all of it or, if it throws, nothing.
#pragma once

#include "net/Services.h"
#include "server/Realm.h"

struct Call {
  Realm& realm;
  const BSONObject body;
  Session& session;
  const std::string address;  // where he is who asks
  std::string uuid = {};      // the player who asks, if the service is one for players: he is who he says
  std::optional<std::string> file = {};  // travels in place of the answer

  FieldView player() const { return realm.store.read(record::player, uuid); }
  Field changePlayer() const { return realm.store.change(record::player, uuid); }
};

inline BSONObject success() { return {{"request", "success"}}; }
inline BSONObject failed(std::string_view reason) { return {{"request", "failed"}, {"failReason", reason}}; }

// For services that change the player: only the device in use does, once it has his data.
inline std::function<BSONObject(Call&)> inUse(std::function<BSONObject(Call&)> service) {
  return [service = std::move(service)](Call& call) {
    FieldView account = call.realm.store.read(record::account, call.uuid);
    if (account["session"] != call.session.id) return failed("multiLogin");
    return account["resync"].b() ? failed("TryLater") : service(call);
  };
}
