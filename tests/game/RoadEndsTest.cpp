// What a player sees when the game can't go on, and what a game that was killed on the road leaves behind.
#include "server/Call.h"
#include "tests/shared/PlayedGame.h"
#include "ui/EndScreen.h"

namespace {

// Plays a guest up to a regular quit, so that the folder holds a known player for the next game.
// It uses EXPECT because ASSERT can't stand in a function that returns a value.
std::string guest(TestServer& server, const TestFolder& device) {
  PlayedGame game(server, device.path);
  EXPECT_TRUE(game.tryAsGuest()) << game.hand.screen();
  EXPECT_TRUE(game.quit());
  return game.player()["uuid"].str();
}

TEST(RoadEnds, TheLastScreenTellsWhyAndEndsTheGame) {
  struct Case {
    const char* text;
    // Runs once the game has been built but before a frame has passed, while options already shape
    // the building itself. A bad server key therefore needs no event at the server.
    std::function<void(TestServer&)> happens;
    std::function<void(StartOptions&)> options = {};
  };
  const Case cases[] = {
      {"ServerUnavailable", [](TestServer& server) { server.stop(); }},
      {"MaintenanceHint", [](TestServer& server) { server.type("silent on"); }},
      {"MaintenanceGlobalStatus", [](TestServer& server) { server.type("closed on"); }},
      {"ClientVersionError", [](TestServer& server) { server.type("refuse on"); }},
      {"InvalidData", [](TestServer&) {}, [](StartOptions& s) { s.link.serverKey = "<RSAKeyValue/>"; }},
  };
  for (const Case& one : cases) {
    TestServer server;
    TestFolder device;
    PlayedGame game(server, device.path, one.options);
    one.happens(server);
    // At most 2000 rounds of 0.1 s, which is 200 s for the game but only some seconds for the
    // server, so both get a chance to move on.
    for (int n = 0; n < 2000 && !game.hand.seek<EndScreen>(); ++n) {
      game.hand.pass(0.1);
      std::this_thread::sleep_for(std::chrono::milliseconds(1));  // the server lives in real time
    }
    ASSERT_TRUE(game.hand.seek<EndScreen>()) << one.text << "\n" << game.hand.screen();
    std::string text = game.text(one.text);
    // Only the words before the first bracket are looked for. Without a bracket find gives npos,
    // and substr keeps the whole text.
    text = text.substr(0, text.find('['));
    EXPECT_NE(game.hand.screen().find(text), std::string::npos) << one.text << "\n" << game.hand.screen();
    // The screen must stay for 19 s and the game must have quit after 34 s, so the limit may lie
    // anywhere between.
    game.hand.pass(19);
    EXPECT_FALSE(game.platform.device.quitting());
    game.hand.pass(15);
    EXPECT_TRUE(game.platform.device.quitting()) << one.text;
  }
}

TEST(RoadEnds, AnIdentityThatIsRefusedLeadsToTheStartScreen) {
  TestServer server, other;
  TestFolder device;
  std::string uuid = guest(server, device);
  {
    PlayedGame stranger(other, device.path);  // nobody knows him there
    ASSERT_TRUE(stranger.reachesStart()) << stranger.hand.screen();
    EXPECT_TRUE(stranger.hand.sees(stranger.text("authenticationFailed")));
  }
  // The refusal by the other server must leave the identity on the device, or this start would not
  // bring back the same uuid.
  PlayedGame back(server, device.path);
  ASSERT_TRUE(back.reachesMain());
  EXPECT_EQ(back.player()["uuid"], uuid);
}

TEST(RoadEnds, WhoSignsInElsewhereEndsTheGameHere) {
  TestServer server;
  TestFolder phone, desktop;
  PlayedGame first(server, phone.path, [](StartOptions& options) { options.heartbeatInterval = 2; });
  ASSERT_TRUE(first.signIn(annRegisters)) << first.hand.screen();
  PlayedGame second(server, desktop.path);
  ASSERT_TRUE(second.signIn(annLogsIn)) << second.hand.screen();
  EXPECT_TRUE(first.hand.waitFor("CtlMaintenanceUI/" + first.text("multiLogin"), 10)) << first.hand.screen();
  EXPECT_TRUE(second.engine().r.globalStatus());
}

TEST(RoadEnds, AnAccountFileThatNobodyCanReadStopsTheGame) {
  TestServer server;
  TestFolder device;
  guest(server, device);
  // Opening the stream empties the file, and the temporary stream closes at the end of the
  // statement, so the broken half of a JSON object is on disk before the game starts.
  std::ofstream(device.path / "auth.db") << "{\"uuid\":";
  std::filesystem::remove(device.path / "preferences.txt");
  PlayedGame game(server, device.path);
  EXPECT_TRUE(game.hand.waitFor(game.text("GameFileBroken"), 20)) << game.hand.screen();
}

TEST(RoadEnds, ATableThatStaysWrongOrThatNobodyHasStopsTheGame) {
  struct Case {
    std::optional<std::string> file;  // what the server gives, always
    int asked;                        // how often the game asks for it
  };
  for (const Case& one : {Case{"spoilt", 2}, Case{{}, 1}}) {
    // Declared before the server, because the handler keeps a reference to it until the server is
    // gone.
    int asked = 0;
    TestServer server;
    TestFolder device;
    server.with([&](Realm& realm) {
      auto& getFile = realm.services[service::getFile.name];
      // The lambda copies the former handler into honest before it takes its place, so requests
      // for other files are still answered as usual. Only those for citiesHash are counted and
      // spoilt.
      getFile = [&one, &asked, honest = getFile](Call& call) {
        if (call.body["fileName"] != "citiesHash") return honest(call);
        ++asked;
        call.file = one.file;
        return one.file ? success() : failed("unknownFile");
      };
    });
    PlayedGame game(server, device.path);
    EXPECT_TRUE(game.hand.waitFor("CtlMaintenanceUI/" + game.text("GameFileBroken"), 20))
        << game.hand.screen();
    // The handler writes the counter, so the server is stopped before it is read.
    server.stop();
    EXPECT_EQ(asked, one.asked);
  }
}

TEST(RoadEnds, KilledAfterTryingTheGameIsThereOrNot) {
  TestServer server;
  int there = 0;
  // Eight rounds, killed after 1, 4, 7 and so on up to 22 frames, to hit moments before and after
  // the player is stored.
  for (int frames = 1; frames <= 22; frames += 3) {
    TestFolder device;
    {
      PlayedGame game(server, device.path);
      ASSERT_TRUE(game.reachesStart());
      game.press("BtnTry");
      game.hand.pass(frames * Platform::step);
    }  // no farewell
    // The account file decides what the next start owes him: the main screen if it is there, the
    // start screen if not. A state between the two fails the test.
    bool hasPlayer = std::filesystem::exists(device.path / "auth.db");
    there += hasPlayer;
    PlayedGame game(server, device.path);
    ASSERT_TRUE(hasPlayer ? game.reachesMain() : game.reachesStart()) << frames << game.hand.screen();
  }
  // Without this the test would also pass if no round had lasted long enough to store a player.
  EXPECT_GT(there, 0);
}

TEST(RoadEnds, NothingOnTheDeviceHoldsAPasswordOrKey) {
  TestServer server;
  TestFolder device;
  std::vector<std::string> secrets;
  std::string all;
  {
    PlayedGame game(server, device.path, [&](StartOptions& options) {
      // The log and debug switches are on and the events go into the device folder, so the search
      // below covers what they write too.
      options.link.allowRLog = options.link.allowDebug = options.link.showResponse = options.allowDebug =
          true;
      options.analyticsFile = device.path / "events";
    });
    ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
    EXPECT_TRUE(game.quit());
    // The secrets and log lines are copied while the game lives, because its engine is gone after
    // this block.
    secrets = {game.engine().d.password, game.engine().r.aeskey, game.engine().r.session.sessionID,
               game.engine().r.session.tempkey};
    for (const auto& line : game.platform.log.lines()) all += line.text + "\n";
  }
  for (const auto& entry : std::filesystem::recursive_directory_iterator(device.path)) {
    if (!entry.is_regular_file()) continue;
    std::ifstream in(entry.path());
    all.append(std::istreambuf_iterator<char>(in), {});
  }
  // Guards against a search that finds nothing because hardly anything was collected.
  EXPECT_GT(all.size(), 50'000u);
  for (const std::string& secret : secrets) {
    // A very short secret could turn up in the text by chance.
    ASSERT_GT(secret.size(), 8u);
    EXPECT_EQ(all.find(secret), std::string::npos) << secret;
  }
}

}  // namespace
