// Nobody is locked out of his city, lands in somebody else's, or waits for ever.
#include "game/CtlNormal.h"
#include "server/Call.h"
#include "signin/CtlAccountsUI.h"
#include "tests/shared/PlayedGame.h"
#include "ui/EndScreen.h"

namespace {

namespace fs = std::filesystem;

void beatFast(StartOptions& options) { options.heartbeatInterval = 2; }

struct WayIn : testing::Test {
  TestServer server;
  TestFolder device;

  // Somebody has tried the game here.
  std::string guest() {
    PlayedGame game(server, device.path);
    EXPECT_TRUE(game.tryAsGuest()) << game.hand.screen();
    EXPECT_TRUE(game.quit());
    return game.player()["uuid"].str();
  }
  void refuse(const Service& service, const char* reason, int times) {
    server.with([&](Realm& realm) {
      auto& serve = realm.services[service.name];
      serve = [honest = serve, reason, times](Call& call) mutable {
        return times-- > 0 ? failed(reason) : honest(call);
      };
    });
  }
  static void choose(PlayedGame& game, const std::string& name) {
    ASSERT_TRUE(game.hand.waitUntil([&] { return game.hand.seek<CtlAccountsUI>(); })) << game.hand.screen();
    game.hand.press(name);
  }
  // The server lives in real time, so the game must not run too far ahead of it.
  static double secondsUntil(PlayedGame& game, const std::function<bool()>& condition, double most) {
    double passed = 0;
    for (; passed < most && !condition(); passed += 0.1) {
      game.hand.pass(0.1);
      std::this_thread::sleep_for(std::chrono::microseconds(500));
    }
    return passed;
  }
};

TEST_F(WayIn, OnlyWhomTheServerDoesNotKnowHasToSignIn) {
  std::string uuid = guest();
  const struct {
    const Service& asked;
    const char* reason;
    bool isDamaged, hasToSignIn;
  } cases[] = {
      {service::getKeys, "serviceUnavailable", false, false},
      {service::getKeys, "authenticationFailed", false, true},
      {service::login, "internalError", true, false},
      {service::login, "authenticationFailed", true, true},
      {service::heartbeatInit, "serviceUnavailable", false, false},
      {service::heartbeatInit, "authenticationFailed", false, true},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(std::string(one.asked.name) + " " + one.reason);
    if (one.isDamaged) fs::remove(device.path / "bu.bytes");
    refuse(one.asked, one.reason, one.hasToSignIn ? 1 : 2);
    PlayedGame game(server, device.path, beatFast);
    const char* told = game.engine().lng.hasText(one.reason) ? one.reason : "unknownError";
    EXPECT_TRUE(game.hand.waitFor(game.text(told))) << game.hand.screen();
    ASSERT_TRUE(one.hasToSignIn ? game.reachesStart() : game.reachesMain()) << game.hand.screen();
    if (!one.hasToSignIn) {
      EXPECT_EQ(game.player()["uuid"], uuid);
    }
  }
}

TEST_F(WayIn, WhoTriesTheGameAnewKeepsTheAccountThatWasThere) {
  std::string first = guest(), second;
  TestServer other;  // knows nobody
  {
    PlayedGame game(other, device.path);
    ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
    second = game.player()["uuid"].str();
    EXPECT_NE(first, second);
  }
  for (auto [home, uuid] : {std::pair(&server, first), std::pair(&other, second)}) {
    PlayedGame game(*home, device.path);
    choose(game, home->with([&](Realm& realm) { return realm.players.name(uuid); }));
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    EXPECT_EQ(game.player()["uuid"], uuid);
  }
}

TEST_F(WayIn, EachRowOfTheChooserOpensItsOwnAccount) {
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.signIn(annRegisters)) << game.hand.screen();
  game.platform.game().start(
      [&]() -> Routine { std::ignore = co_await game.engine().accounts.loginTest("Alba", "palisade"); });
  game.hand.advance(1);
  game.pressAccount("Logout");

  refuse(service::getKeys, "authenticationFailed", 1);
  choose(game, "Alba");
  ASSERT_TRUE(game.signIn(annLogsIn)) << game.hand.screen();
  for (const char* name : {"Alba", "Ann", "Alba"}) {
    game.pressAccount("Logout");
    choose(game, name);
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    EXPECT_EQ(game.player()["username"], name);
  }
}

// The game was killed when the account file was new and the rest was not.
TEST_F(WayIn, WhoHasJustTakenANameIsLetIn) {
  guest();
  TestFolder before;
  fs::copy(device.path, before.path, fs::copy_options::recursive);
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.reachesMain());
    game.platform.game().start([&]() -> Routine {
      Accounts::NewAccount ann{.username = "Ann", .password = "correct horse", .nation = "FR"};
      std::ignore = co_await game.engine().accounts.bindAccount(ann);
    });
    EXPECT_TRUE(game.hand.waitFor(game.text("BindSuccess")));
    EXPECT_TRUE(game.quit());
  }
  fs::copy_file(device.path / "auth.db", before.path / "auth.db", fs::copy_options::overwrite_existing);
  fs::remove(before.path / "files.md5");
  for (int start = 0; start < 2; ++start) {
    PlayedGame game(server, before.path);
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    EXPECT_EQ(game.player()["username"], "Ann");
    EXPECT_TRUE(game.quit());
  }
}

TEST_F(WayIn, TheRequestAfterANewNameBringsTheNewPassword) {
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  game.hand.advance(2);
  std::string answers;
  RemoteDatabaseX& link = game.engine().r;
  link.answer(service::getKeys,
              [&](const BSONObject& answer, Handled) { answers += answer["request"].str() + " "; });
  for (const char* name : {"Ann", "Ann"}) {  // the second time it is refused
    game.platform.game().start([&]() -> Routine {
      Accounts::NewAccount ann{.username = name, .password = "correct horse", .nation = "FR"};
      std::ignore = co_await game.engine().accounts.bindAccount(ann);
    });
    link.request(service::getKeys);
    game.hand.advance(2);
  }
  EXPECT_EQ(answers, "success success ");
}

TEST_F(WayIn, AFullDiskIsToldAtOnce) {
  std::atomic<bool> isFull = true;
  auto fill = [&](PlayedGame& game) {
    game.platform.files.allow = [&](std::string_view operation, const fs::path&) {
      return !isFull || (operation != "write" && operation != "flush");
    };
  };
  {
    PlayedGame game(server, device.path);
    fill(game);
    EXPECT_TRUE(game.hand.waitFor("CtlMaintenanceUI/" + game.text("StorageFull"))) << game.hand.screen();
  }
  isFull = false;
  std::string uuid;
  {
    PlayedGame game(server, device.path, beatFast);
    fill(game);
    ASSERT_TRUE(game.reachesStart());
    game.hand.advance(1);
    isFull = true;
    game.press("BtnTry");
    EXPECT_TRUE(game.hand.waitFor("Question/" + game.text("StorageFull"))) << game.hand.screen();
    game.press("Sure");
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    uuid = game.player()["uuid"].str();
    game.hand.advance(5);
    EXPECT_FALSE(game.hand.sees(game.text("StorageFull"))) << "it is told once";
    isFull = false;
    game.hand.advance(3);
  }  // no farewell
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  EXPECT_EQ(game.player()["uuid"], uuid);
}

TEST_F(WayIn, ASecondGameOnTheSameFolderSaysSoAndEnds) {
  PlayedGame first(server, device.path);
  ASSERT_TRUE(first.tryAsGuest()) << first.hand.screen();
  {
    PlayedGame second(server, device.path);
    EXPECT_TRUE(second.hand.waitFor("CtlMaintenanceUI/" + second.text("AlreadyRunning")))
        << second.hand.screen();
    second.hand.pass(35);
    EXPECT_TRUE(second.platform.device.quitting());
  }
  first.pressAccount("Logout");  // the folder stays his
  ASSERT_TRUE(first.hand.waitUntil([&] { return !first.hand.seek<CtlNormal>(); }));
  EXPECT_TRUE(first.reachesMain()) << first.hand.screen();
}

TEST_F(WayIn, QuittingWinsOverALogout) {
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  game.pressAccount("Logout");
  game.platform.input({.kind = InputEvent::quit});
  EXPECT_TRUE(game.hand.waitUntil([&] { return game.platform.device.quitting(); }, 10)) << game.hand.screen();
}

TEST_F(WayIn, NobodyWaitsForEver) {
  guest();
  struct Case {
    const char* what;
    std::function<void(PlayedGame&)> wait;
  };
  const Case cases[] = {
      {"the keys never come",
       [&](PlayedGame& game) {
         ASSERT_TRUE(game.hand.waitUntil([&] { return game.engine().r.sessionStarted; }));
         server.type("silent on");
       }},
      {"the first heartbeat is always refused",
       [&](PlayedGame&) { refuse(service::heartbeatInit, "serviceUnavailable", 1000); }},
      {"an answer in play never comes",
       [&](PlayedGame& game) {
         ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
         server.type("silent on");
         game.logIn("Ann", "correct horse");
       }},
  };
  for (const Case& one : cases) {
    SCOPED_TRACE(one.what);
    PlayedGame game(server, device.path);
    one.wait(game);
    double waited = secondsUntil(
        game, [&] { return game.hand.seek<EndScreen>() != nullptr; }, 300);
    EXPECT_GT(waited, 200);
    EXPECT_TRUE(game.hand.sees("CtlMaintenanceUI/" + game.text("ServerUnavailable"))) << game.hand.screen();
    server.type("silent off");
    server.stop();
    server.start();  // serves honestly again
  }
}

}  // namespace
