/*
 * Serves the connections of the real-time map and runs the realm's work of every second. A player
 * first calls initRTSSession, which notes his session in his account; a frame that opens with that
 * session's key then ties the connection to him, and from then on tell reaches him there.
 */
#include "server/MapLine.h"

#include "engine/Log.h"
#include "net/Frames.h"
#include "server/Call.h"

namespace {

std::optional<Session> sessionOf(Realm& realm, std::string_view uuid) {
  return realm.sessions.find(realm.store.read(record::account, uuid)["mapSession"].text());
}

void send(Connection& to, const BSONObject& message, const std::string& key) {
  to.send(encodeFrame(BSONObject{{"c", "valor"}}, message, key));
}

}  // namespace

MapLine::MapLine(Realm& realm, asio::io_context& io, const std::string& address, Port::Idle idle)
    : realm_(realm),
      line_(realm, io, "map", address, idle,
            [this](Connection& from, std::string_view body) { take(from, body); }),
      second_(io) {
  // The key stays in the session; here is only which one it is.
  realm.services[service::initRTSSession.name] = [](Call& call) {
    if (call.body["sessionKey"] != call.session.key) return failed("authenticationFailed");
    call.realm.store.change(record::account, call.uuid)["mapSession"] = call.session.id;
    return success();
  };
  tick(std::chrono::seconds(1));
}

bool MapLine::isOpen(const Realm& realm, std::string_view player) {
  return std::ranges::any_of(realm.lines.at("map")->connections(),
                             [&](const auto& connection) { return connection->uuid == player; });
}

// Goes to each connection of the player and is not kept: who has none at that moment misses it.
void MapLine::tell(Realm& realm, std::string_view player, const BSONObject& message) {
  auto session = sessionOf(realm, player);
  if (!session || session->key.empty()) return;
  for (const auto& connection : realm.lines.at("map")->connections())
    if (connection->uuid == player) send(*connection, message, session->key);
}

void MapLine::tick(std::chrono::seconds pause) {
  second_.expires_after(pause);
  second_.async_wait([this](std::error_code error) {
    // Destroying the timer cancels the wait; the handler then gets an error and leaves without
    // touching this object.
    if (error) return;
    bool isMore = false;
    try {
      // |= calls each work even if an earlier one has more to do, where || would skip it. An
      // exception ends this round only.
      for (const auto& work : realm_.everySecond) isMore |= work();
    } catch (const std::exception& problem) {
      realm_.log.fail(std::string("The map: ") + problem.what());
      realm_.store.undo();
    }
    // Even a pause of 0 goes through the timer, so that other handlers get their turn in between.
    tick(std::chrono::seconds(isMore ? 0 : 1));
  });
}

// Whoever knows the player's key is the player. A frame that does not open under it ends the connection.
void MapLine::take(Connection& from, std::string_view body) {
  std::string uuid = nakedPart(body)["u"].text();
  auto session = sessionOf(realm_, uuid);
  if (!session || session->key.empty()) return from.close();
  BSONObject message = secretPart(body, session->key);
  // Only after secretPart has succeeded, since isOpen and tell go by this uuid; the open part
  // merely says whose key to try.
  from.uuid = uuid;
  from.isKnown = true;

  FieldView service = message["ServiceName"];
  bool isKnown = service == "InitRTSSessionPhase2" || service == "Heartbeat";
  BSONObject answer{{"ServiceName", service}, {"request", isKnown ? "success" : "failed"}};
  send(from, answer, session->key);
}
