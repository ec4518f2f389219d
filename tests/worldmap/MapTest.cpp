// Players join an arena and send their troops there, each with a game of his own against one server.
#include "core/Parcels.h"
#include "net/RemoteDatabaseX.h"
#include "server/ArenaView.h"
#include "server/Arenas.h"
#include "server/Call.h"
#include "tests/worldmap/Marcher.h"
#include "worldmap/ArenaPatches.h"

namespace {

// Each test runs against a server of its own, with a Marcher for each player and a folder for each
// device. Orders go to the map's rules, soon lets the game run until the answer or the news is in,
// and then troops, marches and lists are compared. To change how the server behaves, a test runs a
// lambda on its Realm. The patch test needs no player: it plays an arena of its own and compares
// views of it.
struct MapTest : testing::Test {
  TestServer server;
  TestFolder device, other;
};

TEST_F(MapTest, TheArenasAreListedAndJoinedForGood) {
  Marcher grown(server, device, grownLogsIn);
  WorldMapRules& map = grown.i.worldMap;
  grown.i.r.request(service::getRTSArenaStandardData, {{"uaid", "world1"}});  // he looks on
  ASSERT_TRUE(grown.soon([&] { return grown.i.rtsArenaData.HasField("world1"); }));
  map.getRTSInitData();
  ASSERT_TRUE(grown.soon([&] { return map.initRTSDataReceieved; }));
  // The arenas are spread over two lists, so only their sum is fixed.
  EXPECT_EQ(map.arenaList.Count() + map.countdownArenas.Count(), 3) << map.arenaList.Print();
  EXPECT_EQ(map.arenaList[0]["uaid"], "world1");
  EXPECT_EQ(map.arenaList[0]["playerCount"], 40);

  const Value money = grown.at("playerInfo.money.curPoints"),
              points = grown.at("playerInfo.civilizationRes.curPoints");
  ASSERT_TRUE(grown.joins()) << grown.hand.screen();
  // Anything from 3900 to 4100 passes for the money, while the points must have fallen by exactly
  // 400.
  EXPECT_NEAR(static_cast<double>(money - grown.at("playerInfo.money.curPoints")), 4000, 100);
  EXPECT_EQ(points - grown.at("playerInfo.civilizationRes.curPoints"), 400);
  EXPECT_EQ(map.arena()["cities"].Count(), 37);
  // The list is asked for again, as the 40 players read before he joined must now be 41.
  map.getRTSInitData();
  EXPECT_TRUE(grown.soon([&] { return map.playerArenas.HasField("world1"); }));
  EXPECT_TRUE(grown.soon([&] { return map.arenaList[0]["playerCount"] == 41; }));
}

TEST_F(MapTest, TroopsAreInTheCampOrOnTheMap) {
  auto grown = std::make_unique<Marcher>(server, device, grownLogsIn);
  ASSERT_TRUE(grown->joins());
  const Value all = grown->camp();
  ASSERT_GE(all, 100);
  ASSERT_TRUE(grown->sends("camp", "rally1", {{"lightInfantry", 60}}));
  // No time has passed since the first order, so this one must be refused. The counts of 60 and
  // all - 60 below also show that its 10 never left.
  EXPECT_FALSE(grown->sends("camp", "rally1", {{"lightInfantry", 10}})) << "one after the other";
  ASSERT_TRUE(grown->soon([&] { return grown->troopsAt("rally1") == 60; })) << grown->hand.screen();
  EXPECT_EQ(grown->camp(), all - 60);

  // The answer gets lost, and the game is killed.
  server.with([](Realm& realm) { realm.switches.lose = true; });
  ASSERT_TRUE(grown->sends("camp", "rally1", {{"lightInfantry", 20}}));
  // The camp is already short of 60 + 20 troops, although no answer has come.
  ASSERT_TRUE(grown->soon([&] { return grown->camp() == all - 80; }));
  grown->hand.advance(4);
  // The old game must be gone before the next is made: assigning alone would build the new one
  // first, with both on the same folder.
  grown.reset();
  server.with([](Realm& realm) { realm.switches.lose = false; });
  grown = std::make_unique<Marcher>(server, device);
  // The new game takes up the order left in the folder. Had it counted twice, rally1 would show
  // 100 instead of 80.
  ASSERT_TRUE(grown->soon([&] { return !grown->i.parcels.isUnderway(service::rtsDeploy); }));
  ASSERT_TRUE(grown->enters());
  EXPECT_TRUE(grown->soon([&] { return grown->troopsAt("rally1") == 80; })) << grown->troopsAt("rally1");
  EXPECT_EQ(grown->camp(), all - 80);

  server.type("time +9h");
  // Waiting for >= lets a surplus end the wait too, so that the exact check after it can catch
  // troops returned twice.
  EXPECT_TRUE(grown->soon([&] { return grown->camp() >= all; })) << "the round is over: " << grown->camp();
  EXPECT_EQ(grown->camp(), all);
  EXPECT_TRUE(grown->soon([&] { return grown->troopsAt("rally1") == 0; }));
}

// An hour of changes, each told as soon as it has happened.
TEST_F(MapTest, PatchesMakeOfAnArenaWhatItIs) {
  server.with([](Realm& realm) {
    constexpr int64_t kStart = 24 * 60 * kMinute;
    Arenas arenas(realm);
    const ArenaRules rules = arenas.visit("world1").rules;
    RTSArena arena{.seed = 3};
    ArenaGame game(arena, rules);
    game.begin("world1", kStart);
    game.playOn(kStart + 10 * kMinute);
    const std::string viewer = arena.fighters.begin()->first;
    // Quotes, a backslash and a lone brace would break the patches if their text were not escaped
    // properly.
    for (auto& [id, fighter] : arena.fighters) fighter.player["playerInfo"]["username"] = R"(say "hi" \o/ {)";
    BSONObject shown = arenaView(arena, rules, viewer);
    size_t changes = 0;
    // Four steps a minute make 240 in an hour, so the test below asks for more than one change a
    // step on average.
    for (int64_t time = arena.time; time < kStart + 70 * kMinute; time += kMinute / 4) {
      game.playOn(time);
      BSONObject now = arenaView(arena, rules, viewer);
      auto updates = arenaUpdates(shown, now);
      ASSERT_TRUE(updates);
      changes += static_cast<size_t>(updates->Count());
      // The updates are applied from their printed text, and shown is carried into the next step
      // instead of being built anew.
      handleUpdates(shown, BSONObject(updates->Print()));
      ASSERT_EQ(arenaUpdates(shown, now)->Print(), "[]");
    }
    EXPECT_GT(changes, 300U);
  });
}

// Two orders within a second, and the map tells of the second one before its answer comes.
TEST_F(MapTest, TroopsThatMoveOnAtOnceAreNotSeenTwice) {
  Marcher grown(server, device, grownLogsIn);
  ASSERT_TRUE(grown.joins());
  // With everySecond emptied, the server's regular work rests until news is put back.
  auto news = server.with([](Realm& realm) { return std::exchange(realm.everySecond, {}); });
  ASSERT_TRUE(grown.sends("camp", "rally1", {{"lightInfantry", 60}}));
  ASSERT_TRUE(grown.soon([&] { return grown.troopsAt("rally1") == 60; }));
  server.with([&](Realm& realm) {
    auto& deploy = realm.services[service::rtsDeploy.name];
    // The capture copies the old handler before deploy is overwritten. From then on an order first
    // brings the news back and has answers lost, and only then is carried out.
    deploy = [news, work = deploy](Call& call) {
      call.realm.everySecond = news;
      call.realm.switches.lose = true;
      return work(call);
    };
  });
  ASSERT_TRUE(grown.sends("rally1", "rally2", {{"Crossbowman", 60}}));
  // The march is known here from the map's news, as the answer is held back.
  ASSERT_TRUE(grown.soon([&] { return grown.place("rally2").player()["marchData"].Count() == 1; }));
  EXPECT_EQ(grown.troopsAt("rally1"), 0);
  server.with([](Realm& realm) { realm.switches.lose = false; });
  ASSERT_TRUE(grown.soon([&] { return !grown.i.shell.waiting(); }));
  // The late answer must neither put the 60 back at rally1 nor add a second march.
  EXPECT_EQ(grown.troopsAt("rally1"), 0);
  EXPECT_EQ(grown.place("rally2").player()["marchData"].Count(), 1);
}

TEST_F(MapTest, OthersSeeAMarchAtOnce) {
  Marcher grown(server, device, grownLogsIn), cleo(server, other, logsIn("Cleo"));
  ASSERT_TRUE(grown.joins());
  ASSERT_TRUE(cleo.enters());
  WorldMapRules& map = cleo.i.worldMap;
  map.getRTSInitData();
  ASSERT_TRUE(cleo.soon([&] { return map.initRTSDataReceieved; }));
  EXPECT_EQ(map.arenaList[0]["playerCount"], 41) << "she only looks on";
  ASSERT_TRUE(grown.sends("camp", "rally1", {{"lightInfantry", 60}}));
  ASSERT_TRUE(grown.soon([&] { return grown.troopsAt("rally1") == 60; }));
  ASSERT_TRUE(grown.sends("rally1", "rally2", {{"Crossbowman", 50}}));
  // An empty whose reads the cities that the arena shows to everyone, otherwise those under that
  // key.
  auto marches = [](Marcher& player, std::string_view whose) {
    FieldView arena = player.i.worldMap.arena();
    FieldView cities = whose.empty() ? arena["cities"] : arena[whose]["cities"];
    return cities["rally2"]["marchData"];
  };
  ASSERT_TRUE(grown.soon([&] { return marches(grown, "player").Count() == 1; }));
  EXPECT_EQ(grown.troopsAt("rally1"), 10);
  // She sends no request for this, so the march has to reach her as news.
  EXPECT_TRUE(cleo.soon([&] { return marches(cleo, "").Count() == 1; }));
  EXPECT_EQ(marches(cleo, "")[0]["username"], "grown");

  server.type("time +10m");
  // Ten minutes are enough for the march to arrive: its 50 now stand at rally2, and the onlooker's
  // list is empty again.
  EXPECT_TRUE(grown.soon([&] { return grown.troopsAt("rally2") == 50; }));
  EXPECT_TRUE(cleo.soon([&] { return marches(cleo, "").Count() == 0; }));
}

}  // namespace
