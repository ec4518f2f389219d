// A player who looks on at the real-time map, without a game: he asks on the server's thread, and hears what his line
// brings.
#pragma once

#include "server/Call.h"
#include "server/Port.h"
#include "tests/server/Caller.h"
#include "tests/shared/TestServer.h"

// From now on only `time.move` lets time pass there.
inline void standStill(TestServer& server) {
  server.stop();
  // The old clock is read once, when the lambda is made, and that number is the answer from then
  // on. The server is stopped around the change, so it doesn't run while its clock is replaced.
  server.options.clock = [now = server.options.clock()] { return now; };
  server.start();
}

// Writes an account and a player straight into the realm's store, then opens a line to the map's
// port with the key that a Caller got. After that there are two ways: ask() and march() call a
// service directly in the realm, while hear() reads what the map sends over the socket. Both rest
// on the session and key from the constructor, which returns only once a first message has come.
class Onlooker {
 public:
  // He has joined the arena.
  Onlooker(TestServer& server, const std::string& name, const std::string& ubid, const char* arena)
      : uuid(name) {
    Caller caller(server.options.port);
    caller.begin();
    key_ = caller.key;
    const int port = server.with([&](Realm& realm) {
      session_ = *realm.sessions.find(caller.session);
      // The same session stands for the game and for the map, so the heartbeat on the line below
      // and the calls of ask() belong to one player.
      realm.store.change(record::account, uuid)
          .Set(BSONObject{{"name", name},
                          {"session", session_.id},
                          {"mapSession", session_.id},
                          {"arenas", BSONObject{{arena, "paid"}}}});
      BSONObject player = settledPlayer();
      player["playerInfo"]["username"] = name;
      player["playerInfo"]["nation"] = "FR";
      player["playerInfo"]["brotherhoodName"] = ubid;
      player["interact"]["ubid"] = ubid;
      // Gives him 100 of the unit that march() sends, so `own` there has something to draw on.
      player["units"]["lightInfantry"].Merge(BSONObject{{"own", 100}, {"unitPhase", 1}});
      realm.store.change(record::player, uuid).Set(player);
      return realm.lines.at("map")->number();
    });
    line_.connect({asio::ip::make_address("127.0.0.1"), static_cast<uint16_t>(port)});
    asio::write(line_, asio::buffer(encodeFrame(BSONObject{{"c", "valor"}, {"u", uuid}},
                                                BSONObject{{"ServiceName", "Heartbeat"}}, key_)));
    // Only now, because connecting and writing above should wait until they are done, whereas
    // hear() must return at once. The loop below swallows the first message, so a test's own
    // hear() begins with the one after it.
    line_.non_blocking(true);
    while (!hear()) std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }

  BSONObject ask(Realm& realm, const Service& service, const BSONObject& body) {
    // No frame and no key are needed here: the service gets its Call as it is and its answer comes
    // back undecoded.
    Call call{.realm = realm, .body = body, .session = session_, .address = "", .uuid = uuid};
    return realm.services.at(service.name)(call);
  }
  BSONObject march(Realm& realm, const char* arena, std::string_view from, std::string_view to, Value own) {
    BSONObject units{{"Crossbowman", BSONObject{{"unitType", "lightInfantry"}, {"own", own}}}};
    return ask(realm, service::rtsDeploy,
               {{"marchData", BSONObject{{"uaid", arena},
                                         {"syncKey", newGuid()},
                                         {"sourceCity", from},
                                         {"targetCity", to},
                                         {"ucid", "normal"},
                                         {"units", units}}}});
  }
  // The next message, if one has come.
  std::optional<BSONObject> hear() {
    // With nothing waiting, a non-blocking read sets the error and returns 0, which ends the loop;
    // without the error code it would throw. A frame that has come only in part stays in the
    // reader for a later call, and of several frames each call returns one.
    std::error_code nothing;
    while (size_t count = line_.read_some(asio::buffer(piece_), nothing)) reader_.add({piece_.data(), count});
    auto body = reader_.next();
    return body ? std::optional(decodeResponse(*body, key_).secret) : std::nullopt;
  }

  const std::string uuid;

 private:
  std::string key_;
  Session session_;
  asio::io_context io_;
  asio::ip::tcp::socket line_{io_};
  FrameReader reader_;
  std::array<char, 65536> piece_;
};
