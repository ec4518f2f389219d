// The hour in which nobody played is paid once, also when the game was ended the hard way.
#include "core/Sync.h"
#include "server/Players.h"
#include "tests/shared/PlayedGame.h"

namespace {

TEST(Absence, AnHourAwayIsPaidOnce) {
  TestServer server;
  TestFolder device;
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.reachesStart()) << game.hand.screen();
    game.press("BtnTry");
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    game.engine().d.db["buildings"] = BSONObject(
        R"({"buildingCount":4, "1":{"type":"Palace","lv":1}, "2":{"type":"Bank","lv":1}, "3":{"type":"Factory","lv":1},
            "4":{"type":"EvolutionLab","lv":1}})");
    EXPECT_TRUE(game.quit());
  }
  server.type("time +1h");
  for (const char* start : {"after an hour", "at once after that"}) {
    SCOPED_TRACE(start);
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    auto stock = [&](const char* what) { return game.player()[what]["curPoints"].GetNumber(); };
    EXPECT_NEAR(static_cast<double>(stock("money")), 5000 + 6000, 100);  // and what is made during this test
    EXPECT_NEAR(static_cast<double>(stock("material")), 5000 + 6000, 100);
    EXPECT_EQ(stock("civilizationRes"), 600);
    EXPECT_EQ(game.player()["pvpData"]["currentStamina"], 60);
    EXPECT_GE(stock("timeSand"), 600 + 3600);
    EXPECT_LT(stock("timeSand"), 600 + 3600 + 600);  // and the seconds of this test
    // The game ends without a farewell, once the payment is saved.
    ASSERT_TRUE(game.hand.waitUntil([&] { return !game.engine().d.db.isWritable("playerInfo"); }));
    ASSERT_TRUE(game.hand.waitUntil([&] { return game.platform.idle(); }));
  }
}

// For the server's clock an hour goes by, and for that of the game, which was left open, none.
TEST(Absence, AnHourAsleepIsPaidOnce) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path, [](StartOptions& s) { s.heartbeatInterval = 2; });
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  game.hand.advance(3);
  server.type("time +1h");
  game.hand.advance(10);
  EXPECT_NEAR(static_cast<double>(game.player()["material"]["curPoints"].GetNumber()), 5000 + 6000, 100);
}

// A laptop was closed for a night: until the game knows how late it is, nothing can be begun.
TEST(Absence, WhoWakesUpWaitsForTheClock) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  auto sleep = [&] {
    game.platform.clock.hold(game.platform.clock.utc() + 14 * kHour);
    server.type("time +14h");
  };
  auto late = [&] {
    Value now = server.with([](Realm& realm) { return realm.time.now(); });
    return now - game.engine().d.serverTime;
  };
  auto canPlay = [&] { return game.canPress("Menu/BtnBattle"); };
  auto heartbeats = [&] {
    return std::ranges::count_if(server.log.lines(), [](const Log::Line& line) {
      return line.text.find("  heartbeat  ") != std::string::npos;
    });
  };
  game.hand.advance(50);
  EXPECT_TRUE(canPlay()) << "he was awake";

  server.type("lose on");
  sleep();
  game.hand.pass(10);
  EXPECT_FALSE(canPlay());
  EXPECT_GT(late(), 13 * kHour);
  server.type("lose off");
  EXPECT_TRUE(game.hand.waitUntil(canPlay));
  EXPECT_LT(late(), kMinute);

  // An answer can be older than the sleep, too.
  game.hand.advance(1);
  const auto before = heartbeats();
  game.engine().sync.beatSoon();
  while (heartbeats() == before) {
    game.hand.pass(Platform::step);
    std::this_thread::sleep_for(std::chrono::milliseconds(1));
  }
  sleep();
  game.hand.advance(0.1);
  EXPECT_TRUE(game.hand.waitUntil(canPlay));
  EXPECT_LT(late(), kMinute);
}

// His device was asleep, and the server wants it to fetch him anew.
TEST(Absence, WhoIsFetchedAnewIsPaidToo) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path, [](StartOptions& s) { s.heartbeatInterval = 2; });
  ASSERT_TRUE(game.signIn(annRegisters)) << game.hand.screen();
  game.hand.advance(3);
  server.type("time +1h");
  server.type("resync Ann");
  ASSERT_TRUE(game.hand.waitUntil([&] { return game.engine().shell.waiting(); }));
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  EXPECT_NEAR(static_cast<double>(game.player()["material"]["curPoints"].GetNumber()), 5000 + 6000, 100);
}

// Else he would be paid again for the time since the heartbeat before, on the next device.
TEST(Absence, TheLastHeartbeatTellsUntilWhenThePlayerWasPaid) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  game.hand.advance(20);
  server.type("time +1m");  // the server's clock is ahead of the game's, as it would be by itself
  Value played = game.engine().d.serverTime;
  std::string uuid = game.player()["uuid"].text();
  EXPECT_TRUE(game.quit());
  EXPECT_GE(server.with([&](Realm& realm) {
    return realm.store.read(record::player, uuid)["playerInfo"]["lastServerTime"].GetNumber();
  }),
            played);
}

}  // namespace
