#include "server/MapLine.h"

#include "net/Frames.h"
#include "server/Call.h"

MapLine::MapLine(Realm& realm, asio::io_context& io, const std::string& address, Port::Idle idle)
    : realm_(realm), line_(realm, io, "map", address, idle, [this](Connection& from, std::string_view body) {
        take(from, body);
      }) {
  // The key stays in the session; here is only which one it is.
  realm.services[service::initRTSSession.name] = [](Call& call) {
    if (call.body["sessionKey"] != call.session.key) return failed("authenticationFailed");
    call.realm.store.change(record::account, call.uuid)["mapSession"] = call.session.id;
    return success();
  };
}

// Whoever knows the player's key is the player. A frame that does not open under it ends the connection.
void MapLine::take(Connection& from, std::string_view body) {
  std::string uuid = nakedPart(body)["u"].text();
  auto session = realm_.sessions.find(realm_.store.read(record::account, uuid)["mapSession"].text());
  if (!session || session->key.empty()) return from.close();
  BSONObject message = secretPart(body, session->key);
  from.uuid = uuid;
  from.isKnown = true;

  FieldView service = message["ServiceName"];
  bool isKnown = service == "InitRTSSessionPhase2" || service == "Heartbeat";
  BSONObject answer{{"ServiceName", service}, {"request", isKnown ? "success" : "failed"}};
  from.send(encodeFrame(BSONObject{{"c", "valor"}}, answer, session->key));
}
