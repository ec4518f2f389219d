// Nobody is locked out of his city, lands in somebody else's, or waits for ever.
#include "game/CtlNormal.h"
#include "server/Call.h"
#include "signin/CtlAccountsUI.h"
#include "storage/LngManager.h"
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
  // One character in the middle of the line that begins so.
  void damage(const char* file, std::string_view where = "") {
    std::ostringstream content;
    content << std::ifstream(device.path / file).rdbuf();
    std::string text = content.str();
    size_t line = text.find(where), at = (line + std::min(text.find('\n', line), text.size())) / 2;
    ASSERT_LT(line, at) << text;
    text[at] = text[at] == 'x' ? 'y' : 'x';
    std::ofstream(device.path / file) << text;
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

// It leaves out what is empty, and the device saves the whole player all the same.
TEST_F(WayIn, APlainServerBringsHimOnce) {
  server.speakPlainly();
  const std::string uuid = guest();
  refuse(service::login, "serviceUnavailable", 99);
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  EXPECT_EQ(game.player()["uuid"], uuid);
  EXPECT_EQ(game.platform.errors(), "");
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

TEST_F(WayIn, OnlyWhoIsSureTakesAnAccountAway) {
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.signIn(annRegisters)) << game.hand.screen();
  }
  refuse(service::getKeys, "authenticationFailed", 1);
  std::string name, uuid;
  auto addAlba = [](PlayedGame& game) {
    game.platform.game().start(
        [&]() -> Routine { std::ignore = co_await game.engine().accounts.loginTest("Alba", "palisade"); });
    game.hand.advance(1);
  };
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
    name = game.player()["username"].str();
    uuid = game.player()["uuid"].str();
    addAlba(game);
    game.pressAccount("Logout");
    auto pressAway = [&](const std::string& who) {
      ASSERT_TRUE(game.hand.waitUntil([&] { return game.hand.seek<CtlAccountsUI>(); })) << game.hand.screen();
      game.hand.press(*game.hand.find<Button>(who).parent()->children().front());
    };
    pressAway(name);
    EXPECT_TRUE(game.hand.sees(game.engine().lng.getText("RemoveGuestConfirm", {name})))
        << game.hand.screen();
    game.press("No");
    pressAway("Alba");
    EXPECT_TRUE(game.hand.sees(game.engine().lng.getText("RemoveAccountConfirm", {"Alba"})))
        << game.hand.screen();
    game.press("Sure");
    game.hand.advance(0.5);
    EXPECT_TRUE(game.hand.sees(name) && game.hand.sees("Ann") && !game.hand.sees("Alba"))
        << game.hand.screen();
  }
  // Whatever becomes of the list, the others are there, and she is not until she is added again.
  for (bool isAlbaThere : {false, true}) {
    damage("preferences.txt", "\"localAccounts\"");
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.hand.waitFor(name)) << game.hand.screen();
    EXPECT_EQ(game.hand.sees("Alba"), isAlbaThere) << game.hand.screen();
    choose(game, name);
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    EXPECT_EQ(game.player()["uuid"], uuid);
    addAlba(game);
  }
}

TEST_F(WayIn, OneChangedCharacterLocksNobodyOutFromTheFirstSaveOn) {
  std::string uuid;
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
    uuid = game.player()["uuid"].str();
    game.hand.advance(1);
  }  // no farewell
  damage("auth.db");
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  EXPECT_EQ(game.player()["uuid"], uuid);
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

// A guest asks for a name, and his game is killed: before the server has heard of it, before the answer has come,
// and when what it changes is to be saved.
TEST_F(WayIn, AGuestIsLetInWhateverBecameOfTheNameThatHeAskedFor) {
  const struct {
    std::string name, typed;           // into the server
    std::string_view operation, file;  // the first that the disk does not carry out
  } cases[] = {{"Ann", "silent"}, {"Ben", "lose"}, {"Carl", "", "rename", "auth.db.new"}};
  for (const auto& one : cases) {
    SCOPED_TRACE(one.name);
    TestFolder folder;
    std::string uuid;
    std::atomic<bool> stopped = false;
    {
      PlayedGame game(server, folder.path);
      ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
      uuid = game.player()["uuid"].str();
      game.hand.advance(2);
      game.platform.files.allow = [&](std::string_view operation, const fs::path& path) {
        stopped = stopped || (operation == one.operation && path.filename() == one.file);
        return !stopped;
      };
      if (!one.typed.empty()) server.type(one.typed + " on");
      game.platform.game().start([&]() -> Routine {
        Accounts::NewAccount named{.username = one.name, .password = "correct horse", .nation = "FR"};
        std::ignore = co_await game.engine().accounts.bindAccount(named);
      });
      game.hand.pass(1);
      std::this_thread::sleep_for(std::chrono::milliseconds(300));  // the server lives in real time
      if (one.typed.empty()) {
        EXPECT_TRUE(game.hand.waitUntil([&] { return stopped.load(); }));
      }
    }
    if (!one.typed.empty()) server.type(one.typed + " off");
    for (int start = 0; start < 2; ++start) {
      PlayedGame game(server, folder.path);
      ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
      EXPECT_FALSE(game.hand.sees(game.text("authenticationFailed"))) << game.hand.screen();
      game.hand.advance(2);
      EXPECT_EQ(game.player()["uuid"], uuid);
      EXPECT_EQ(game.player()["username"], one.name);
      EXPECT_EQ(game.player()["nation"], "FR");
      EXPECT_FALSE(game.player()["isAuto"].b());
    }
  }
}

// Whoever runs the server brings back a copy from before the guest had a name.
struct RestoredServer : WayIn {
  TestFolder copy;

  void keepCopy() {
    server.stop();
    fs::copy(server.options.data, copy / "server", fs::copy_options::recursive);
    server.start();
  }
  void restore() {
    server.stop();
    fs::remove_all(server.options.data);
    fs::copy(copy / "server", server.options.data, fs::copy_options::recursive);
    server.start();
  }
  static void takeName(PlayedGame& game, const char* name) {
    game.platform.game().start([&game, name]() -> Routine {
      Accounts::NewAccount named{.username = name, .password = "correct horse", .nation = "FR"};
      std::ignore = co_await game.engine().accounts.bindAccount(named);
    });
    EXPECT_TRUE(game.hand.waitFor(game.text("BindSuccess"))) << game.hand.screen();
  }
  // He has his city and his name, and has read nothing of a wrong password.
  void expectAnn(PlayedGame& game, const std::string& uuid) {
    EXPECT_TRUE(game.hand.waitUntil([&] {
      EXPECT_FALSE(game.hand.sees(game.text("authenticationFailed"))) << game.hand.screen();
      return game.hand.seek<CtlNormal>() && game.player()["username"] == "Ann" &&
             !game.player()["isAuto"].b();
    })) << game.hand.screen();
    EXPECT_EQ(game.player()["uuid"], uuid);
    EXPECT_EQ(game.player()["gem"], 777);
    EXPECT_EQ(server.with([&](Realm& realm) { return realm.players.find("Ann"); }), uuid);
  }
};

TEST_F(RestoredServer, AGuestWhoHasTakenANameSinceKeepsHisCity) {
  std::string uuid = guest();
  keepCopy();
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    takeName(game, "Ann");
    game.engine().d.db["playerInfo"]["gem"] = 777;
    EXPECT_TRUE(game.quit());
  }
  // He is asked for the name again, and killed before the server has heard of it, and before he has heard of that.
  for (const char* trouble : {"silent", "lose"}) {
    SCOPED_TRACE(trouble);
    restore();
    {
      PlayedGame game(server, device.path);
      server.with([&](Realm& realm) {
        auto& bind = realm.services[service::bindAccount.name];
        bind = [honest = bind, trouble = std::string_view(trouble)](Call& call) {
          call.realm.switches.lose = true;
          return trouble == "lose" ? honest(call) : failed("never heard");
        };
      });
      EXPECT_TRUE(game.hand.waitUntil([&] {
        return server.with([](Realm& realm) { return realm.switches.lose; });
      })) << game.hand.screen();
    }
    server.stop();
    server.start();
    PlayedGame game(server, device.path);
    expectAnn(game, uuid);
    EXPECT_TRUE(game.quit());
  }

  restore();
  server.with([](Realm& realm) { realm.players.make({.name = "ann", .password = "hers"}); });
  PlayedGame game(server, device.path);
  EXPECT_TRUE(game.hand.waitFor(game.text("usernameTaken"))) << game.hand.screen();
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  EXPECT_EQ(game.player()["uuid"], uuid);
  EXPECT_EQ(game.player()["gem"], 777);
  EXPECT_TRUE(game.hand.sees(game.text("BtnRegister"))) << "he can take another name";
  takeName(game, "Anna");
}

TEST_F(RestoredServer, AGuestKeepsHisCityWhilePlaying) {
  PlayedGame game(server, device.path, beatFast);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  std::string uuid = game.player()["uuid"].str();
  game.hand.advance(1);
  keepCopy();
  takeName(game, "Ann");
  game.engine().d.db["playerInfo"]["gem"] = 777;
  restore();
  game.hand.advance(3);
  expectAnn(game, uuid);
}

// Another device has a copy of his game, and there he gets a name.
TEST_F(WayIn, WhoseNameHasChangedElsewhereIsAskedWhoHeIs) {
  for (bool hasOthers : {false, true}) {
    SCOPED_TRACE(hasOthers);
    TestFolder first, second;
    const char* name = hasOthers ? "Ann" : "Ben";
    PlayedGame game(server, first.path, beatFast);
    ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
    std::string uuid = game.player()["uuid"].str();
    if (hasOthers)
      game.platform.game().start(
          [&]() -> Routine { std::ignore = co_await game.engine().accounts.loginTest("Alba", "palisade"); });
    game.settle();
    fs::copy(first.path, second.path, fs::copy_options::recursive | fs::copy_options::overwrite_existing);
    {
      PlayedGame elsewhere(server, second.path);
      if (hasOthers) choose(elsewhere, game.player()["username"].str());
      ASSERT_TRUE(elsewhere.reachesMain()) << elsewhere.hand.screen();
      RestoredServer::takeName(elsewhere, name);
      EXPECT_TRUE(elsewhere.quit());
    }
    game.press("Menu/BtnBattle");
    EXPECT_TRUE(game.hand.waitFor(game.text("authenticationFailed"))) << game.hand.screen();
    ASSERT_TRUE(game.reachesStart()) << game.hand.screen();
    EXPECT_TRUE(game.hand.sees(game.text("authenticationFailed"))) << game.hand.screen();
    game.logIn(name, "correct horse");
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    EXPECT_EQ(game.player()["uuid"], uuid);
    EXPECT_EQ(game.player()["username"], name);
  }
}

TEST_F(WayIn, TooManyTriesAreCalledThat) {
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.signIn(annRegisters)) << game.hand.screen();
  }
  server.stop();
  server.options.clock = [] { return 1'800'000'000'000; };  // nobody waits long enough
  server.start();
  TestFolder other;
  PlayedGame game(server, other.path);
  ASSERT_TRUE(game.reachesStart());
  for (const char* wrong : {"a", "b", "c", "d", "e"}) {
    game.logIn("Ann", wrong);
    EXPECT_TRUE(game.hand.waitFor(game.text("authenticationFailed"), 5)) << game.hand.screen();
    game.hand.advance(5);
  }
  game.logIn("Ann", "correct horse");
  EXPECT_TRUE(game.hand.waitFor(game.text("TooManyTries"), 5)) << game.hand.screen();
  ASSERT_TRUE(game.signIn(grownLogsIn)) << game.hand.screen();
  game.hand.advance(5);
  game.platform.game().start(
      [&]() -> Routine { std::ignore = co_await game.engine().accounts.loginTest("Ann", "correct horse"); });
  EXPECT_TRUE(game.hand.waitFor(game.text("TooManyTries"), 5)) << game.hand.screen();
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
