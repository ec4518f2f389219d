// What those hear who look on at an arena.
#include "tests/shared/Onlooker.h"

#include "server/ArenaView.h"
#include "server/MapLine.h"
#include "worldmap/ArenaPatches.h"

namespace {

constexpr const char* kArena = "world1";

// He has the arena as his line tells it. What he asks for comes there too, so that all is in order.
struct Hearer : Onlooker {
  using Onlooker::Onlooker;

  void fetch(Realm& realm) {
    BSONObject answer = ask(realm, service::getRTSArenaStandardData, {{"uaid", kArena}});
    MapLine::tell(realm, uuid, {{"fetched", answer["activeArenaData"]}});
  }
  // All that he has, from where it is to a rally point.
  void marchOn(Realm& realm) {
    const std::string to = "rally" + std::to_string(realm.random.between(1, 6));
    BSONObject answer = march(realm, kArena, at, to, 100);
    if (answer["request"] != "success") return;  // he is on his way
    at = to;
    MapLine::tell(realm, uuid, {{"marched", answer["version"]}});
  }
  void hearAll(TestServer& server) {
    server.with([&](Realm& realm) { MapLine::tell(realm, uuid, {{"end", true}}); });
    while (true) {
      auto message = hear();
      if (!message) {
        std::this_thread::sleep_for(std::chrono::milliseconds(1));
      } else if (message->HasField("end")) {
        return;
      } else if (message->HasField("fetched")) {
        arena = (*message)["fetched"];
        atLeast = arena["ctl"]["version"].GetNumber();
      } else if (message->HasField("marched")) {
        atLeast = (*message)["marched"].GetNumber();
      } else {
        ASSERT_TRUE(message->HasField("updates"));
        EXPECT_GE((*message)["version"].GetNumber(), atLeast) << uuid << " hears of what was before";
        handleUpdates(arena, (*message)["updates"]);
        ++news;
      }
    }
  }

  std::string at = "camp";
  BSONObject arena;
  Value atLeast = 0;
  int news = 0;
};

// They hear it a few at a time, and some march or fetch the arena meanwhile.
TEST(OnlookersTest, EachKnowsTheArenaAsItIs) {
  TestServer server;
  standStill(server);
  std::vector<std::unique_ptr<Hearer>> players;
  for (int n = 0; n < 25; ++n)
    players.push_back(std::make_unique<Hearer>(server, "player" + std::to_string(n),
                                               n % 3 ? "brotherhood" + std::to_string(n % 3) : "", kArena));
  server.with([&](Realm& realm) {
    realm.random = Random(2);
    for (auto& player : players) player->fetch(realm);
  });
  Random random(3);
  int meanwhile = 0;
  for (int round = 0; round < 60; ++round) {
    server.with([&](Realm& realm) {
      realm.time.move(random.between(1, 30) * kSecond);
      random.oneOf(players)->marchOn(realm);
      while (realm.everySecond.front()()) {
        ++meanwhile;
        random.oneOf(players)->marchOn(realm);
        if (random.below(4) == 0) random.oneOf(players)->fetch(realm);
      }
    });
  }
  std::vector<BSONObject> fetched;
  server.with([&](Realm& realm) {
    for (int times = 0; times < 2; ++times)
      while (realm.everySecond.front()()) continue;
    for (auto& player : players)
      fetched.push_back(
          player->ask(realm, service::getRTSArenaStandardData, {{"uaid", kArena}})["activeArenaData"]);
  });
  for (size_t n = 0; n < players.size(); ++n) {
    players[n]->hearAll(server);
    EXPECT_GT(players[n]->news, 10);
    fetched[n]["ctl"] = players[n]->arena["ctl"];
    EXPECT_EQ(arenaUpdates(players[n]->arena, fetched[n])->Print(), "[]");
  }
  EXPECT_GT(meanwhile, 20);
}

}  // namespace
