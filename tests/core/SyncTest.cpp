// The player's data and the server's: what one has reaches the other, whatever the answers are.
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "nation/NationRules.h"
#include "server/Call.h"
#include "server/Mail.h"
#include "tests/shared/PlayedGame.h"
#include "tests/shared/PlayerTree.h"
#include "ui/EndScreen.h"

namespace {

// The tests live by heartbeats, so they come every 2 seconds; beat() below counts on this
// interval.
void beatFast(StartOptions& options) { options.heartbeatInterval = 2; }

// One server and two device folders that outlast the games played on them. A game can therefore be
// quit or dropped and started again on the same folder, and it finds what the last one saved
// there.
struct SyncTest : testing::Test {
  TestServer server;
  TestFolder device, other;

  // A registered player "Ann" on this device.
  std::unique_ptr<PlayedGame> newPlayer() { return signedIn(device, annRegisters); }
  // Logs in as the same player from an empty folder, so everything it shows has come from the
  // server. Ann must have been registered by newPlayer() first.
  std::unique_ptr<PlayedGame> onAnotherDevice() { return signedIn(other, annLogsIn); }
  // Starts on the first device without signing in, so it needs a player saved there. In game =
  // again() the old game is destroyed only after the new one has started; quit or reset it before,
  // or two would play on one folder.
  std::unique_ptr<PlayedGame> again() {
    auto game = std::make_unique<PlayedGame>(server, device.path, beatFast);
    EXPECT_TRUE(game->reachesMain()) << game->hand.screen();
    beat(*game);
    return game;
  }
  std::unique_ptr<PlayedGame> signedIn(const TestFolder& folder, WayIn how) {
    auto game = std::make_unique<PlayedGame>(server, folder.path, beatFast);
    EXPECT_TRUE(game->signIn(how)) << game->hand.screen();
    beat(*game);
    return game;
  }
  // Until the next heartbeat is answered.
  static void beat(PlayedGame& game) {
    // 2.2 seconds go past the interval of 2, so a heartbeat is due; a timer below 1 then shows
    // that the count has begun anew. This also holds for a refused heartbeat, so a test must check
    // for itself what the answer did.
    game.hand.advance(2.2);
    game.hand.waitUntil([&] { return game.engine().d.timer < 1; });
  }

  FieldView stored() {
    return server.with(
        [](Realm& realm) { return realm.store.read(record::player, realm.players.find("Ann")); });
  }
  // The server reads tables of its own, which its owner edits.
  void takeOwnTables() {
    // Copied before the option is changed, since the option still names the source. The server is
    // restarted so that it opens the new folder.
    std::filesystem::copy(server.options.tables, tables_.path, std::filesystem::copy_options::recursive);
    server.stop();
    server.options.tables = tables_.path;
    server.start();
  }
  // Changes one table on disk while the server runs, and the next heartbeat brings it to the
  // players. Call takeOwnTables() first, because the folder is empty until then.
  void edit(const char* file, const std::function<void(Field)>& change) {
    std::ifstream in(tables_ / file);
    BSONObject table(std::string(std::istreambuf_iterator<char>(in), {}));
    change(table);
    // The temporary stream closes at the end of the statement, so the file is whole when edit()
    // returns.
    std::ofstream(tables_ / file) << table.Print(true);
  }
  // From now on heartbeats get what this makes of their answers
  void answerHeartbeats(std::function<BSONObject(BSONObject)> change) {
    serveHeartbeats([change](Call& call, const Heartbeat& real) { return change(real(call)); });
  }
  // or of themselves.
  using Heartbeat = std::function<BSONObject(Call&)>;
  void serveHeartbeats(std::function<BSONObject(Call&, const Heartbeat& real)> serve) {
    server.with([&](Realm& realm) {
      auto& heartbeat = realm.services[service::heartbeat.name];
      // The real handler is kept once. Later calls wrap it again instead of wrapping the last
      // replacement, so a test can change the answers several times without piling them up.
      if (!real_) real_ = heartbeat;
      heartbeat = [real = real_, serve](Call& call) { return serve(call, real); };
    });
  }

 private:
  TestFolder tables_;
  Heartbeat real_;
};

TEST_F(SyncTest, MessagesAndReportsCountOnce) {
  auto game = newPlayer();
  game->engine().d.db["playerInfo"]["money"]["curPoints"] = 500;
  EXPECT_EQ(server.type("send Ann gems50.json"), "Ann gets it with the next heartbeat");
  server.with([](Realm& realm) {
    std::string ann = realm.players.find("Ann");
    // The report claims 800 but only 500 are there. The loss stops at 0, and the report is
    // corrected to the 500 really taken.
    sendReport(realm, ann, {{"urid", "r1"}, {"mode", "normal"}, {"oppLootMoney", 800}});
    return realm.store.save();
  });
  beat(*game);
  EXPECT_EQ(game->player()["gem"], 550);
  EXPECT_EQ(game->player()["money"]["curPoints"], 0);
  EXPECT_EQ(game->engine().d.db["battles"]["defenseReports"][0]["oppLootMoney"], 500);
  EXPECT_TRUE(game->engine().badges.newDefenseReport);

  // Both come again with each answer.
  answerHeartbeats([](BSONObject answer) {
    answer["playerUpdate"]["newMsg"] = true;
    // Message m1 is new once and then a repeat: 550 + 7 = 557 gems however often it comes. Report
    // r1 has been handled already, so its 800 must not touch the 90 money that came with the
    // message.
    answer["playerUpdate"]["messages"] = DataTree::arr(
        {BSONObject{{"umid", "m1"}, {"hide", true}, {"rewards", BSONObject{{"gem", 7}, {"money", 90}}}}});
    answer["playerUpdate"]["newBattles"] = DataTree::arr(
        {BSONObject{{"urid", "r1"}, {"handled", false}, {"mode", "normal"}, {"oppLootMoney", 800}}});
    return answer;
  });
  for (int n = 0; n < 3; ++n) beat(*game);
  EXPECT_EQ(game->player()["gem"], 557);
  EXPECT_EQ(game->player()["money"]["curPoints"], 90);
  EXPECT_EQ(game->engine().d.db["battles"]["defenseReports"].Count(), 1);
  EXPECT_TRUE(game->quit());
  // What has been counted must be remembered across a restart too, as the same answers keep
  // coming.
  game = again();
  beat(*game);
  EXPECT_EQ(game->player()["gem"], 557);
  EXPECT_EQ(stored()["playerInfo"]["gem"], 557);
  EXPECT_EQ(stored()["battles"]["defenseReports"][0]["oppLootMoney"], 500);
}

TEST_F(SyncTest, WhatAMessageMendsInThePlayersRecordIsThereOnAnotherDevice) {
  auto game = newPlayer();
  // The paths lie in different sections, as a fix has to be sent back with the section it changed.
  const std::map<std::string, Value> fixes = {{"playerInfo.king.sceptreBlue", 4},
                                              {"playerInfo.prestige", 700},
                                              {"buildings.1.z", 5},
                                              {"units.cavalry.morale", 6},
                                              {"civilizations.civilization2.curStat", 1}};
  BSONObject message{{"hide", true}, {"hotfix", DataTree::arr()}};
  for (const auto& [key, value] : fixes)
    message["hotfix"].Add(BSONObject{{"cmd", "dbHotfix"}, {"key", key}, {"value", value}});
  server.with([&](Realm& realm) {
    sendMessage(realm, realm.players.find("Ann"), message);
    return realm.store.save();
  });
  // The first heartbeat brings the message and applies it; the second carries the mended values to
  // the server, from where the other device gets them.
  for (int n = 0; n < 2; ++n) beat(*game);
  auto next = onAnotherDevice();
  for (const auto& [key, value] : fixes)
    EXPECT_EQ(fieldAt(FieldView(next->engine().d.db), key), value) << key;
}

// The reports and the mail of a player can be long.
TEST_F(SyncTest, AHeartbeatWithoutNewsSavesTheClockAlone) {
  auto game = newPlayer();
  // What the start still had to send and save must be through before the files are watched.
  for (int n = 0; n < 2; ++n) beat(*game);
  std::set<std::string> written;
  // Notes the first two letters of each .bytes file touched and lets the access go ahead by
  // returning true.
  game->platform.files.allow = [&](std::string_view, const std::filesystem::path& path) {
    if (path.string().find(".bytes") != std::string::npos)
      written.insert(path.filename().string().substr(0, 2));
    return true;
  };
  for (int n = 0; n < 2; ++n) beat(*game);
  // Saves still under way must be noted before the set is compared.
  game->hand.settle();
  EXPECT_EQ(written, std::set<std::string>{"pi"});
}

TEST_F(SyncTest, HonourSpentWhileAnAnswerIsOnItsWayStaysSpent) {
  auto game = newPlayer();
  DataEngine& i = game->engine();
  server.with([](Realm& realm) {
    realm.store.change(record::player, realm.players.find("Ann"))["battles"]["gloryMedals"] = 100;
  });
  beat(*game);
  EXPECT_EQ(i.goods.held(good::honor), 100);
  bool answered = false;
  // The heartbeat is already running when the 40 are spent, so its answer still speaks of 100. The
  // spending has to be kept on top of it: 60, not 100.
  game->platform.game().start([&]() -> Routine {
    std::ignore = co_await i.sync.heartbeat();
    answered = true;
  });
  EXPECT_TRUE(i.goods.spend({{good::honor, 40}}, "test"));
  EXPECT_TRUE(game->hand.waitUntil([&] { return answered; }));
  EXPECT_EQ(i.goods.held(good::honor), 60);
  beat(*game);
  EXPECT_EQ(i.goods.held(good::honor), 60);
  EXPECT_EQ(stored()["battles"]["gloryMedals"], 60);

  // Also when the game is killed before the server hears of it.
  server.stop();
  EXPECT_TRUE(i.goods.spend({{good::honor, 10}}, "test"));
  // The server is down, so an empty ramSynckeys can't mean that it was told. The wait lets the
  // device put the marks away before the game is dropped without quitting.
  EXPECT_TRUE(game->hand.waitUntil([&] { return FieldView(i.ramSynckeys).Count() == 0; }));
  game.reset();
  server.start();
  game = again();
  // Checked right after the start and again one heartbeat later, since the server's older 60 could
  // come back with either answer.
  for (int n = 0; n < 2; ++n) {
    EXPECT_EQ(game->engine().goods.held(good::honor), 50);
    EXPECT_EQ(stored()["battles"]["gloryMedals"], 50);
    beat(*game);
  }
}

TEST_F(SyncTest, ABadAnswerCostsOneHeartbeat) {
  auto game = newPlayer();
  // The first answer is a plain refusal. For the second the server does its work and only the
  // answer lacks a section, so the game must cope with having been heard without knowing it.
  const std::function<BSONObject(Call&, const Heartbeat&)> answers[] = {
      [](Call&, const Heartbeat&) { return failed("serviceUnavailable"); },
      [](Call& call, const Heartbeat& real) {
        BSONObject answer = real(call);
        answer["playerUpdate"].RemoveField("battles");
        return answer;
      },
  };
  Value lv = 1;
  for (const auto& bad : answers) {
    SCOPED_TRACE(++lv);
    // Shared, as the handler stays in the server after this round of the loop has ended.
    auto left = std::make_shared<std::atomic<int>>(1);
    serveHeartbeats([&bad, left](Call& call, const Heartbeat& real) {
      return (*left)-- > 0 ? bad(call, real) : real(call);
    });
    // A direct write to the data marks nothing; setBuilding() puts the buildings into the next
    // heartbeat.
    game->engine().d.db["buildings"]["2"]["lv"] = lv;
    game->engine().sync.setBuilding();
    beat(*game);
    // The count goes from 1 to 0 with the bad answer and to -1 with the real one. A lower number
    // would mean that the game had asked again in a hurry.
    EXPECT_EQ(*left, 0);
    beat(*game);
    EXPECT_EQ(*left, -1) << "the next one leaves an interval later";
    EXPECT_EQ(stored()["buildings"]["2"]["lv"], lv);
  }
  // Quitting must work even though no heartbeat gets through any more.
  answerHeartbeats([](const BSONObject&) { return failed("serviceUnavailable"); });
  EXPECT_TRUE(game->quit());

  // Who has a city here must not have to sign in anew when the first one of a session is refused.
  server.with([](Realm& realm) {
    auto& first = realm.services[service::heartbeatInit.name];
    // Refuses once and then passes on to the real handler; mutable lets the lambda keep its own
    // count.
    first = [real = first, left = 1](Call& call) mutable {
      return left-- > 0 ? failed("internalError") : real(call);
    };
  });
  game = again();
  EXPECT_EQ(game->engine().d.db["buildings"]["2"]["lv"], lv);
}

TEST_F(SyncTest, AClockThatRunsTooFastEndsTheGame) {
  auto game = newPlayer();
  game->options.allowTimeDetect = true;
  // Puts the game's clock 20,000 ahead of the server's before each heartbeat. Fourteen such leads
  // are borne, as the check at the top of the loop shows, and the fifteenth ends the game.
  auto hurry = [&] { game->engine().d.serverTime += 20'000; };
  for (int n = 0; n < 15; ++n) {
    EXPECT_TRUE(game->engine().r.globalStatus()) << n;
    hurry();
    beat(*game);
  }
  game->hand.pass(3);
  EXPECT_FALSE(game->engine().r.globalStatus());
  EXPECT_EQ(game->engine().r.maintenanceMsg, game->text("TimeLagError"));
}

TEST_F(SyncTest, EverythingIsThereOnAnotherDevice) {
  constexpr std::string_view kSame[] = {"units",      "bet",   "scrolls",  "tasks",
                                        "strategies", "intel", "missions", "compoundScrolls",
                                        "buildings",  "items", "buff",     "civilizations"};
  {
    auto game = newPlayer();
    XSONObject full = makePlayerTree();
    Field db = game->engine().d.db;
    // These writes bypass the marks, so ordinary heartbeats would not know of them. The full one
    // at the next start has to bring them over.
    for (std::string_view section : kSame) db[section] = full[section];
    for (const char* name : {"gem", "money", "material", "timeSand", "civilizationRes"})
      db["playerInfo"][name] = full["playerInfo"][name];
    db["playerInfo"]["king"]["sceptreBlue"] = 3;
    EXPECT_TRUE(game->quit());
  }
  auto first = again();  // its first heartbeat tells everything
  auto second = onAnotherDevice();
  Field db = first->engine().d.db;
  for (std::string_view section : kSame)
    for (auto [name, record] : db[section])
      EXPECT_EQ(FieldView(second->engine().d.db)[section][name], record) << section << "." << name;
  for (const char* name :
       {"gem", "money", "material", "civilizationRes", "king", "items", "pvpData", "vip", "rts"})
    EXPECT_EQ(second->player()[name], db["playerInfo"][name]) << name;

  // Now the first device has the older state, and fetches the newer one.
  second->engine().goods.incGem(5);
  second->engine().d.db["buildings"]["1"]["z"] = 9;
  second->engine().sync.setBuilding();
  beat(*second);
  Value gems = second->player()["gem"].GetNumber();
  // Dropped without quitting, so this device has no chance to fetch the change before it starts
  // again with its old state.
  first.reset();
  first = again();
  EXPECT_EQ(first->player()["gem"], gems);
  EXPECT_EQ(first->engine().d.db["buildings"]["1"]["z"], 9);
}

// The first device is still on when the player goes on elsewhere, and it lives longer than the second.
TEST_F(SyncTest, ADeviceThatWasLeftOnOverwritesNothing) {
  // Declarators run in order, so Ann is registered before the second device logs in.
  auto first = newPlayer(), second = onAnotherDevice();
  second->engine().goods.incGem(77);
  EXPECT_TRUE(second->quit());
  // The first device learns of the other log-in from a heartbeat of its own, and has to end
  // without sending its 500 gems over the newer 577.
  ASSERT_TRUE(first->hand.waitUntil([&] { return !first->engine().r.globalStatus(); }));
  EXPECT_EQ(first->engine().r.maintenanceMsg, first->text("multiLogin"));
  EXPECT_TRUE(first->hand.waitUntil([&] { return first->platform.device.quitting(); }));

  first = again();
  EXPECT_EQ(first->player()["gem"], 577);
  EXPECT_EQ(stored()["playerInfo"]["gem"], 577);
}

TEST_F(SyncTest, WhatTheOwnerOfTheServerEditsReachesTheRunningGame) {
  takeOwnTables();
  auto game = newPlayer();
  edit("gameSettings.json", [](Field settings) {
    settings["messageTrim"] = 7;
    settings["worldWarSettings"]["rounds"] = 3;
    // The value comes as a fix to another table, so it must be applied on top of Buildings each
    // time that table is loaded.
    settings["hotfix"].Add(
        BSONObject{{"cmd", "dbHotfix"}, {"key", "Buildings.Bank.lv1.auto"}, {"value", 250}});
  });
  const std::string ownHint = game->text("NameHint");
  edit("texts.json", [](Field texts) { texts["EN"]["NameHint"] = "Your name"; });
  beat(*game);
  // Run in the live game and again after a restart, as edits have to be kept on the device as
  // well.
  auto check = [&] {
    FieldView db = game->engine().d.db;
    EXPECT_EQ(db["gameSettings"]["messageTrim"], 7);
    EXPECT_EQ(db["gameSettings"]["worldWarSettings"]["rounds"], 3);
    EXPECT_EQ(db["Buildings"]["Bank"]["lv1"]["auto"], 250);
    EXPECT_EQ(game->text("NameHint"), "Your name");
  };
  check();
  EXPECT_TRUE(game->quit());
  game = again();
  check();
  edit("texts.json", [](Field texts) { texts.Clear(); });
  // With the server's text gone, the game falls back to the one it brought along.
  beat(*game);
  EXPECT_EQ(game->text("NameHint"), ownHint) << "it was taken back";

  // A player's record is edited while he plays: his device fetches it.
  server.with([](Realm& realm) {
    realm.store.change(record::player, realm.players.find("Ann"))["playerInfo"]["gem"] = 4321;
    return realm.store.save();
  });
  auto buildingsSeen = [&] {
    std::string screen = game->hand.screen();
    int seen = 0;
    // Moving on by one after each hit keeps find from returning the same place forever.
    for (size_t at = 0; (at = screen.find("CtlBuildingAnimation", at)) != std::string::npos; ++at) ++seen;
    return seen;
  };
  game->hand.advance(1);
  int buildings = buildingsSeen();
  // Without this, two empty screens would pass the comparison below.
  EXPECT_GT(buildings, 0);
  // The server's gem count was changed behind the game's back; this makes the device fetch the
  // record instead of going on with its own.
  server.type("resync Ann");
  beat(*game);
  EXPECT_TRUE(game->reachesMain());
  game->hand.advance(1);
  EXPECT_EQ(buildingsSeen(), buildings) << "each stands once, also when the player comes anew";
  EXPECT_EQ(game->player()["gem"], 4321);
  EXPECT_EQ(game->engine().d.db["Buildings"]["Bank"]["lv1"]["auto"], 250)
      << "the hot fix holds for the new tables, too";
  // One more heartbeat, to see that the device doesn't send its former gem count over the edited
  // one.
  beat(*game);
  EXPECT_EQ(stored()["playerInfo"]["gem"], 4321);
}

TEST_F(SyncTest, WhoHasYetToFetchHisDataPlaysOn) {
  auto game = signedIn(device, grownLogsIn);
  server.with([](Realm& realm) {
    realm.store.change(record::player, realm.players.find("grown"))["playerInfo"]["gem"] = 4321;
    return realm.store.save();
  });
  server.type("resync grown");
  // Asked between the resync and the fetch, the council can only put the player off. He gets a
  // toast and keeps his game, and the new data comes with a later heartbeat.
  ASSERT_FALSE(game->engine().nation.council.payRespect());
  EXPECT_TRUE(game->toasts("TryLater"));
  EXPECT_TRUE(game->hand.waitUntil([&] { return game->player()["gem"] == 4321; })) << game->hand.screen();
  EXPECT_TRUE(game->reachesMain());
}

// Prices, a table and texts are tried, and then an older copy of the server's folder takes its place.
TEST_F(SyncTest, WhatWasTriedSinceARestoredCopyIsGone) {
  namespace fs = std::filesystem;
  takeOwnTables();
  EXPECT_TRUE(newPlayer()->quit());
  TestFolder copies;
  const std::pair<fs::path, fs::path> copied[] = {{server.options.data, copies / "data"},
                                                  {server.options.tables, copies / "tables"}};
  // Stopped while copying, so that the files don't change underway and data and tables belong
  // together.
  server.stop();
  for (const auto& [folder, copy] : copied) fs::copy(folder, copy, fs::copy_options::recursive);
  server.start();

  auto tryOut = [&](Value number, const char* text) {
    edit("gameSettings.json", [&](Field settings) { settings["messageTrim"] = number; });
    edit("Buildings.json", [&](Field buildings) { buildings["Bank"]["lv1"]["auto"] = number; });
    edit("texts.json", [&](Field texts) { texts["EN"]["NameHint"] = text; });
  };
  // Puts the setting, the table entry and the text into one string, so that all three are compared
  // at once.
  auto sees = [](PlayedGame& game) {
    FieldView db = game.engine().d.db;
    return db["gameSettings"]["messageTrim"].Print() + ' ' + db["Buildings"]["Bank"]["lv1"]["auto"].Print() +
           ' ' + game.text("NameHint");
  };
  auto game = again();
  const std::string before = sees(*game);
  EXPECT_TRUE(game->quit());
  tryOut(77, "Tried");
  game = again();
  EXPECT_EQ(sees(*game), "77 77 Tried");
  // Made after the copy, so the restored server knows only of 500 gems; the fifth more live on the
  // devices alone.
  game->engine().goods.incGem(5);
  EXPECT_TRUE(game->quit());
  // Another device gets no answer but that to the log-in.
  server.with([](Realm& realm) {
    // This device thus knows the tried values and the 505 gems only from the log-in, a different
    // way in than the first device's heartbeats.
    realm.services[service::heartbeatInit.name] = [](Call&) { return failed("serviceUnavailable"); };
  });
  auto second = std::make_unique<PlayedGame>(server, other.path, beatFast);
  ASSERT_TRUE(second->reachesStart());
  second->logIn("Ann", "correct horse");
  ASSERT_TRUE(second->toasts("serviceUnavailable"));
  second->hand.settle();
  second.reset();

  for (const TestFolder* where : {&device, &other}) {
    // The game goes first, then the server, as neither may hold files in the folders that are
    // replaced.
    game.reset();
    server.stop();
    for (const auto& [folder, copy] : copied) {
      // Emptied first: a recursive copy fails on files that exist, and files made since would be
      // left over.
      fs::remove_all(folder);
      fs::copy(copy, folder, fs::copy_options::recursive);
    }
    server.start();
    game = std::make_unique<PlayedGame>(server, where->path, beatFast);
    ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
    for (int n = 0; n < 2; ++n) beat(*game);
    EXPECT_EQ(sees(*game), before);
    // Prices, table and texts go back with the server, but the player's own progress doesn't: 500
    // + 5 stays.
    EXPECT_EQ(game->player()["gem"], 505);
    EXPECT_TRUE(game->quit());
  }
  // Edits made after the restore must still arrive, although the device had seen others that the
  // restored server knows nothing of.
  tryOut(88, "Later");
  game = again();
  EXPECT_EQ(sees(*game), "88 88 Later");
}

// The machine's clock was set back, and the server's time is kept once a minute.
TEST_F(SyncTest, AServerThatStartsWithItsClockBehindTakesNothingBack) {
  std::atomic<Value> ahead = 0;
  server.stop();
  // The capture copies the old clock before the option is replaced; reading the option inside
  // would make the clock call itself.
  server.options.clock = [&ahead, clock = server.options.clock] { return clock() + ahead; };
  server.start();
  auto game = newPlayer();
  ahead = 30 * kSecond;
  beat(*game);
  server.stop();
  // From 30 seconds ahead to an hour behind: records stamped before the restart now seem to come
  // from the future.
  ahead = -kHour;
  server.start();
  for (int n = 1; n <= 3; ++n) {
    game->engine().goods.incGem(5);
    beat(*game);
    // Checked after every heartbeat, on both sides: a server that took its own record for the
    // newer one would undo the last 5 gems.
    EXPECT_EQ(game->player()["gem"], 500 + 5 * n);
    EXPECT_EQ(stored()["playerInfo"]["gem"], 500 + 5 * n);
  }
  game.reset();
  server.stop();  // before its clock goes
}

TEST_F(SyncTest, ARedirectThatWasTakenBackIsNotShownAgain) {
  takeOwnTables();
  auto game = newPlayer();
  auto setRedirect = [&](const char* to) {
    edit("gameSettings.json",
         [&](Field settings) { settings["googlePlayRevControl"]["ZUV"]["redirect"] = to; });
  };
  setRedirect("com#example#next");
  ASSERT_TRUE(game->hand.waitUntil([&] { return game->hand.seek<EndScreen>(); }));
  EXPECT_TRUE(game->reads("RedirectMessage"));
  game->hand.advance(3);
  game.reset();
  setRedirect("");
  // again() itself expects the main screen, so a redirect remembered from the last run would
  // already fail there.
  game = again();
  EXPECT_FALSE(game->hand.seek<EndScreen>()) << game->hand.screen();
}

// Of the settings that come with a refusal nothing else is taken.
TEST_F(SyncTest, ARefusedPlayerIsLedToTheOtherGameToo) {
  auto game = newPlayer();
  const BSONObject settings = game->engine().d.db["gameSettings"];
  std::atomic<int> asked = 0;
  // One round for a running game and one for the first heartbeat of a start. The refusing handler
  // of the first round stays in place during the second.
  for (const Service& service : {service::heartbeat, service::heartbeatInit}) {
    SCOPED_TRACE(service.name);
    server.with([&](Realm& realm) {
      realm.services[service.name] = [&asked](Call&) {
        ++asked;
        BSONObject answer = failed("authenticationFailed");
        answer["newGameSettings"] = BSONObject(
            R"({"version": 99, "googlePlayRevControl": {"ZUV": {"redirect": "com#example#next"}}})");
        return answer;
      };
    });
    if (!game) game = std::make_unique<PlayedGame>(server, device.path, beatFast);
    ASSERT_TRUE(game->reads("RedirectMessage"));
    // The answer also carries version 99 and lacks the other settings; taking it over as a whole
    // would show here.
    EXPECT_TRUE(game->engine().d.db["gameSettings"] == settings);
    game->hand.advance(3);
    const int last = asked;
    game->hand.advance(10);
    EXPECT_EQ(asked, last) << "this one keeps out of its way";
    // The second round needs a fresh start, while the game it leaves behind is used for the button
    // below.
    if (service == service::heartbeat) game.reset();
  }
  std::string address;
  game->platform.device.browse = [&](const std::string& to) { address = to; };
  game->press("DownloadBtn");
  // The redirect is written with # for each dot, and the address has the dots back.
  EXPECT_EQ(address, "market://details?id=com.example.next");
  EXPECT_TRUE(game->hand.waitUntil([&] { return game->platform.device.quitting(); }));
}

// He has played since the days when there were no scrolls, and signs in no more.
TEST_F(SyncTest, TablesThatHaveChangedComeWithTheNextStart) {
  takeOwnTables();
  auto game = signedIn(device, grownLogsIn);
  Field db = game->engine().d.db;
  for (const char* table : {"Scrolls", "CompoundScrolls", "Tasks"}) db[table].Clear();
  // Removes from the back, so the remaining indexes stay valid, and stops with two items left: of
  // five, numbers 4, 3 and 2 go.
  for (Value n = db["items"].Count(); n-- > 2;) db["items"].RemoveAt(n);
  const std::string ore = db["items"]["item3"].Print();
  game->engine().d.db.setAllWritable();
  EXPECT_TRUE(game->quit());
  game.reset();
  server.with([](Realm& realm) {
    // Takes away the server's note about this player's tables, so the next first heartbeat has to
    // bring them.
    realm.store.change(record::account, realm.players.find("grown")).RemoveField("tables");
  });
  edit("Buildings.json", [](Field buildings) { buildings["Bank"]["lv1"]["auto"] = 321; });

  // The first answer gets lost, and he doesn't wait for the next.
  std::atomic<int> tables = 0;
  server.with([&](Realm& realm) {
    auto& first = realm.services[service::heartbeatInit.name];
    first = [&tables, real = first, isLost = true](Call& call) mutable {
      BSONObject answer = real(call);
      tables = static_cast<int>(answer["newTables"].Count());
      // Only the first answer is lost, though the server has done all its work for it. The count
      // is taken before, so the test can tell that the tables were on their way.
      if (std::exchange(isLost, false)) call.realm.switches.lose = true;
      return answer;
    };
  });
  game = std::make_unique<PlayedGame>(server, device.path, beatFast);
  ASSERT_TRUE(game->hand.waitUntil([&] { return tables > 0; }));
  game.reset();
  server.type("lose off");

  // Nine tables come again after the loss, since sending them doesn't prove that they arrived. The
  // start after that gets none, as the device has them by then.
  for (const auto& [start, told] : {std::pair("after that", 9), std::pair("and once more", 0)}) {
    SCOPED_TRACE(start);
    game = again();
    EXPECT_EQ(tables, told);
    db = game->engine().d.db;
    EXPECT_EQ(db["Buildings"]["Bank"]["lv1"]["auto"], 321);
    EXPECT_EQ(db["items"]["item9"]["itemName"], "silk");
    EXPECT_EQ(db["items"]["item3"].Print(), ore);
    game->press("BtnInventory");
    // The name can be shown only when the emptied scroll table has been filled again.
    EXPECT_TRUE(game->reads("Spearman - Attack (Scroll)"));
    EXPECT_TRUE(game->quit());
    game.reset();
  }
}

}  // namespace
