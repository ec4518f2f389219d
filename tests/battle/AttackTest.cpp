// Players find each other, attack and take revenge, each with a game of his own against one server.
#include "battle/BattleRules.h"
#include "battle/Shield.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "core/Sync.h"
#include "king/KingRules.h"
#include "server/Call.h"
#include "tests/shared/PlayedGame.h"

namespace {

// One running game with its engine and two counters that the search signal feeds. A battle is
// played by calling find, then attack, then readReport, since an attack needs an opponent and a
// report needs an attack.
struct Player {
  Player(TestServer& server, const std::filesystem::path& device, WayIn how = {})
      : game(server, device, [](StartOptions& options) { options.heartbeatInterval = 2; }) {
    // Without a way in the game has to reach its main screen by itself, which works on a folder
    // where somebody has signed in before. KilledTest starts a killed game again like this.
    EXPECT_TRUE(how ? game.signIn(how) : game.reachesMain()) << game.hand.screen();
    // The slot keeps the address of this object, so a Player has to stay where it was made. That
    // is why KilledTest holds its player by pointer.
    i.battle.search.found.connect([this](bool somebody) { ++(somebody ? found : notFound); });
  }

  // What a press that isn't refused leads to.
  void find() {
    // The count is taken before the search begins, so that an opponent who is found at once isn't
    // missed.
    int before = found;
    EXPECT_FALSE(i.battle.search.begin(attack::normal));
    EXPECT_TRUE(game.hand.waitUntil([&] { return found > before; }));
  }
  // What comes back is the reason for a refusal, and it is false when there is none. The server's
  // answer isn't waited for here.
  void attack() { EXPECT_FALSE(i.battle.attacks.attack()); }
  void readReport(TestServer& server) {
    // A battle's report arrives before the battle is over, so it is waited for first and the
    // server's clock is moved only then. This looks at the first entry alone: where an older
    // report is there already, it doesn't wait.
    EXPECT_TRUE(game.hand.waitUntil([&] { return !db()["battles"]["attackReports"][0].IsNull(); }));
    server.type("time +10s");
    EXPECT_TRUE(game.hand.waitUntil([&] { return i.badges.newAttackReport; })) << game.platform.errors();
    // The badge is taken back by hand, otherwise the next call would take this report for the new
    // one.
    i.badges.newAttackReport = false;
  }
  FieldView db() const { return i.d.db; }
  Value own(std::string_view type) const { return db()["units"][type]["own"].GetNumber(); }

  PlayedGame game;
  // It refers into game and so has to be declared after it, because members are built in the order
  // of their declaration.
  DataEngine& i = game.engine();
  int found = 0, notFound = 0;
};

struct AttackTest : testing::Test {
  TestServer server;
  TestFolder device, other;
};

// One battle is seen from both sides: grown attacks, Cleo reads of it and takes revenge. The
// numbers in the attacker's report have to explain what changed for her too.
TEST_F(AttackTest, APlayerIsFoundAttackedAndTakesRevenge) {
  Player grown(server, device.path, grownLogsIn);
  DataEngine& i = grown.i;
  const Value sand = i.goods.held(good::timeSand), honor = i.goods.held(good::honor);
  grown.find();
  // A search costs 750. The margin leaves room for sand that comes in while the test waits.
  EXPECT_NEAR(static_cast<double>(i.goods.held(good::timeSand) - sand), -750, 60);
  FieldView cleo = i.battle.search.opponent();
  EXPECT_EQ(cleo["playerInfo"]["username"], "Cleo");
  EXPECT_EQ(cleo["units"]["lightInfantry"]["own"], 112);
  BattleLoot loot = i.battle.loot(battle::normal, i.battle.search.id());
  EXPECT_EQ(loot.money.amount, 6000);
  EXPECT_EQ(loot.material.amount, 3000);
  EXPECT_EQ(loot.civRes.amount, 100);
  EXPECT_EQ(loot.resHonorReward, 2200);

  // These are read after the search and before the attack, so that the differences below belong to
  // the battle alone.
  const Value stamina = i.goods.held(good::stamina), money = i.goods.held(good::money);
  const Value archers = grown.own("lightInfantry");
  const int chests = i.king.chests.list().Count();
  grown.attack();
  EXPECT_EQ(i.battle.attacks.whyNot().key, "BattleNeedWait");
  // Five seconds bring the server's answer but not the end of the battle. The stamina is gone by
  // now, while losses, honor and the report itself are held back.
  grown.game.hand.advance(5);
  EXPECT_EQ(i.goods.held(good::stamina), stamina - 10);
  EXPECT_TRUE(i.battle.reports(Report::attacker).empty()) << "it is still under way";
  EXPECT_EQ(grown.own("lightInfantry"), archers);
  EXPECT_EQ(i.goods.held(good::honor), honor) << "it would tell how the battle ends";
  grown.readReport(server);
  ASSERT_EQ(i.battle.reports(Report::attacker).size(), 1U);
  Report report = i.battle.reports(Report::attacker)[0];
  EXPECT_EQ(report.opponent(), "Cleo");
  // The light infantry is the first entry of an army, so its loss can be read at index 0.
  EXPECT_EQ(grown.own("lightInfantry"), archers - report.army(Report::attacker)[0].lost);
  // At least this much, as money can also come from elsewhere meanwhile.
  EXPECT_GE(i.goods.held(good::money), money + report.record()["oppLootMoneyWithReward"].GetNumber());
  // Honor can arrive later than the report, so it is waited for. The report's honor is optional
  // and has to be dereferenced.
  EXPECT_TRUE(
      grown.game.hand.waitUntil([&] { return i.goods.held(good::honor) == honor + *report.honor(); }));
  EXPECT_EQ(i.battle.attacks.whyNot().key, "");
  EXPECT_EQ(report.finds().empty(), !report.isWon());
  EXPECT_EQ(i.king.chests.list().Count(), chests + 1);

  // Cleo signs in for the first time after the battle, so its report and her losses come with her
  // data and not as news.
  Player theirs(server, other.path, logsIn("Cleo"));
  DataEngine& c = theirs.i;
  ASSERT_EQ(c.battle.reports(Report::defender).size(), 1U);
  Report defense = c.battle.reports(Report::defender)[0];
  EXPECT_EQ(defense.opponent(), "grown");
  EXPECT_EQ(defense.isWon(), !report.isWon());
  EXPECT_TRUE(defense.finds().empty()) << "nobody has taken them from her";
  // She had the 112 that grown saw before his attack, and the loss is taken from his report, not
  // from hers.
  EXPECT_EQ(theirs.own("lightInfantry"), 112 - report.army(Report::defender)[0].lost);
  EXPECT_EQ(c.goods.held(good::honor), 1200 + *defense.honor());

  // Sets the end of grown's shield straight in the server's store, in milliseconds: 1 gives now +
  // 3,600,000, and -1 an end that passed an hour ago. His own game isn't asked.
  auto shield = [&](Value hours) {
    server.with([hours](Realm& realm) {
      Field battles = realm.store.change(record::player, realm.players.find("grown"))["battles"];
      battles["protectUntil"] = realm.time.now() + hours * 3'600'000;
    });
  };
  shield(1);
  // Her game can't know of the shield, so the revenge is accepted here and turned down by the
  // server's answer. It isn't used up by that.
  EXPECT_FALSE(defense.revenge());
  EXPECT_TRUE(theirs.game.hand.waitUntil([&] { return theirs.notFound == 1; }));
  EXPECT_TRUE(theirs.game.hand.waitFor(theirs.game.text("playerInShield")));
  EXPECT_TRUE(defense.canRevenge());
  shield(-1);
  const Value enough = c.goods.held(good::stamina);
  // Leaves her 9, one less than an attack costs: with 50 she is given 9 - 50 = -41. This refusal
  // comes at once, names what is lacking, and leaves the revenge open as well.
  c.goods.incStamina(9 - enough);
  EXPECT_EQ(defense.revenge().lacks.at(0).good, &good::stamina);
  EXPECT_TRUE(defense.canRevenge());
  c.goods.incStamina(enough);
  EXPECT_FALSE(defense.revenge());
  ASSERT_TRUE(theirs.game.hand.waitUntil([&] { return theirs.found == 1; }));
  EXPECT_EQ(c.battle.search.mode(), &attack::target);
  // His game and the server have to agree on how many archers are left to him after the first
  // battle.
  EXPECT_EQ(c.battle.search.opponent()["units"]["lightInfantry"]["own"], grown.own("lightInfantry"));
  // The revenge is used up as soon as he is found, before she attacks.
  EXPECT_FALSE(defense.canRevenge());
  theirs.attack();
  theirs.readReport(server);
  EXPECT_TRUE(grown.game.hand.waitUntil([&] { return i.badges.newDefenseReport; }));
  // A revenge can't be answered with another one, or two players could go on forever.
  EXPECT_FALSE(i.battle.reports(Report::defender)[0].canRevenge());
}

// --- Killed and cut off

// What a battle changes, and nothing else does.
struct Standing {
  // The values are copied at this moment, so a Standing stays as it is while the game goes on or
  // is replaced by another.
  explicit Standing(const Player& player)
      : stamina(player.i.goods.held(good::stamina)),
        exp(player.i.goods.held(good::exp)),
        archers(player.own("lightInfantry")),
        battles(player.db()["battles"]["battleCount"].GetNumber()),
        counted(player.db()["playerInfo"]["matchBattleCount"].GetNumber()) {}
  Value stamina, exp, archers, battles, counted;
};

struct KilledTest : AttackTest {
  // It is declared in the derived fixture, so the game ends before the server and the folders of
  // the base are destroyed.
  std::unique_ptr<Player> player;

  void open(const TestFolder& folder, WayIn how = {}) {
    // The old game has to be gone first. The assignment alone would start the new one while the
    // old one still runs, perhaps on the same folder.
    player.reset();
    player = std::make_unique<Player>(server, folder.path, how);
  }
  // All battles that the server has fought since the last time are over, and paid and credited.
  int settle(const Standing& before) {
    server.type("time +10s");
    player->game.hand.advance(6);
    BSONObject reports = player->db()["battles"]["attackReports"];
    // The number of battles comes from the difference of two counts and can be 0. In that case the
    // checks below demand that nothing has changed at all.
    int fought = toInt(player->db()["battles"]["battleCount"].GetNumber() - before.battles);
    Standing after(*player);
    Value exp = 0, archers = 0;
    // New reports stand at the end, so the last ones are added up: with 3 reports and 1 battle
    // fought, the loop reads index 2 alone.
    for (Value n = reports.Count() - fought; n < reports.Count(); ++n) {
      EXPECT_TRUE(reports[n]["handled"].b());
      exp += reports[n]["expGained"].GetNumber();
      archers += reports[n]["unitsLost"]["lightInfantry"].GetNumber();
    }
    // Each battle takes 10 stamina once. A battle that was paid twice, or credited without being
    // paid, shows up here.
    EXPECT_EQ(after.stamina, before.stamina - 10 * fought);
    EXPECT_EQ(after.exp, before.exp + exp);
    EXPECT_EQ(after.archers, before.archers - archers);
    EXPECT_EQ(after.counted, before.counted + fought);
    return fought;
  }
  // The server knows that it is paid.
  Standing attack() {
    // The standing is taken after the search has had three seconds to settle, and the fall of the
    // stamina tells that the answer has reached this game. The caller gets the standing from
    // before the battle, to be handed to settle later.
    player->find();
    player->game.hand.advance(3);
    Standing before(*player);
    player->attack();
    EXPECT_TRUE(
        player->game.hand.waitUntil([&] { return player->i.goods.held(good::stamina) < before.stamina; }));
    player->game.hand.advance(3);
    return before;
  }
  // Read from the server's own store, so it tells whether a battle was fought even if no game has
  // heard of it.
  Value honorOnServer() {
    return server.with([](Realm& realm) {
      return realm.store.read(record::player, realm.players.find("grown"))["battles"]["gloryMedals"]
          .GetNumber();
    });
  }
};

TEST_F(KilledTest, HeHasFoughtAndPaidOnceOrNotAtAll) {
  open(device, grownLogsIn);
  // Seven rounds can take up to 70 stamina, so that no round is refused for lack of it. The sand
  // for the searches is given round by round.
  player->i.goods.incStamina(100);
  int fought = 0;
  // The seconds that the game goes on after the attack was pressed, from none at all to long
  // enough for the answer.
  for (double moment : {0., 0.04, 0.1, 0.2, 0.4, 1., 3.}) {
    SCOPED_TRACE(moment);
    player->i.goods.incTimeSand(2000);
    player->find();
    Standing before(*player);
    const Value honor = honorOnServer();
    player->attack();
    player->game.hand.advance(moment);
    // Opening the same folder again destroys the running game and starts another from what the
    // device has kept.
    open(device);
    int now = settle(before);
    // The server's honor moves when it fights. What the restarted game counts has to agree with
    // that, whether the answer had arrived or not.
    EXPECT_EQ(now > 0, honorOnServer() != honor);
    fought += now;
  }
  // Both bounds together make sure that the moments cover both outcomes. Otherwise the loop could
  // pass without having tested one of them.
  EXPECT_GT(fought, 0);
  EXPECT_LT(fought, 7) << "the first time he was killed before anybody could hear of it";
}

TEST_F(AttackTest, TheServerFightsWithTheArmyThatIsSeen) {
  Player grown(server, device.path, grownLogsIn);
  grown.find();
  grown.game.hand.advance(3);
  Field archers = grown.i.d.db["units"]["lightInfantry"];
  archers["own"].IncNumber(7);
  // No time passes between this and the attack, so the seven new archers have to reach the server
  // before it fights. The report then tells the number that the player saw.
  grown.i.sync.setUnits();
  const Value own = grown.own("lightInfantry");
  grown.attack();
  grown.readReport(server);
  EXPECT_EQ(grown.i.battle.reports(Report::attacker)[0].army(Report::attacker)[0].own, own);
}

// What the requests of an attack and its reports hold of their players.
TEST_F(AttackTest, NoSecretTravels) {
  Player grown(server, device.path, grownLogsIn);
  std::string sent;
  server.with([&](Realm& realm) {
    for (const Service* service :
         {&service::getRandomMatch, &service::normalBattle, &service::unlockPlayers}) {
      auto& answer = realm.services[service->name];
      // Takes the place of the service's answer and calls the one it has kept, so the game notices
      // nothing while requests and answers are written down.
      answer = [&sent, keep = answer](Call& call) {
        BSONObject body = call.body, given = keep(call);
        body.RemoveField("password");  // by which he is known to ask
        sent += body.Print() + given.Print();
        return given;
      };
    }
  });
  grown.find();
  grown.i.battle.search.next();
  grown.attack();
  grown.readReport(server);
  sent += grown.db()["battles"].Print();
  // Shows that the battle's data were really recorded. In an empty text no secret would be found
  // either.
  EXPECT_NE(sent.find("defenderUnits"), std::string::npos);
  // Without its first letter the password is found in either case, and the quotes make location
  // match a field's whole name alone.
  for (const char* secret : {"assword", "permKey", "memKey", "sessionKey", "syncKeys", "\"location\""})
    EXPECT_EQ(sent.find(secret), std::string::npos) << secret;
}

TEST_F(AttackTest, BadDataCountAsFarAsTheyGo) {
  Player grown(server, device.path, grownLogsIn);
  DataEngine& i = grown.i;
  // An opponent of whom nothing is known but that he exists. He is worth nothing, yet he can be
  // attacked. The list is made valid for 600,000 ms, or ten minutes, lest he be refused for his
  // age.
  i.opponents.playerMatchList["nobody"] = BSONObject{{"playerInfo", DataTree::obj()}};
  i.opponents.playerMatchList["validUntil"] = i.d.serverTime + 600'000;
  i.battle.search.show(attack::normal, "nobody");
  EXPECT_EQ(i.battle.loot(battle::normal, "nobody").money.amount, 0);
  EXPECT_FALSE(i.battle.attacks.whyNotNow());

  const Value exp = i.goods.held(good::exp), archers = grown.own("lightInfantry");
  // Loot of the wrong type and an unknown item, an unknown mode, the same report twice, and one
  // without an id that isn't over yet. None of them may keep the others from being counted.
  i.d.db["battles"]["attackReports"] = BSONObject::arr(
      {BSONObject{{"urid", "a"},
                  {"mode", "normal"},
                  {"lootScrolls", "none"},
                  {"lootItems", BSONObject::arr({"item99"})}},
       BSONObject{{"urid", "b"}, {"mode", "never heard of"}, {"unitsLost", BSONObject{{"lightInfantry", 3}}}},
       BSONObject{{"urid", "c"}, {"expGained", 40}}, BSONObject{{"urid", "c"}, {"expGained", 40}},
       BSONObject{{"handled", false}, {"validTimestamp", i.d.serverTime + 600'000}}});
  grown.game.hand.advance(1);
  // The two reports with the id c bring 40 once, not 80. The losses of b count although its mode
  // is unknown.
  EXPECT_EQ(i.goods.held(good::exp), exp + 40);
  EXPECT_EQ(grown.own("lightInfantry"), archers - 3);
  for (const Report& report : i.battle.reports(Report::attacker))
    EXPECT_EQ(report.army(Report::defender).size(), 6U);
}

TEST_F(KilledTest, AnAnswerThatGetsLostIsNoLostBattle) {
  open(device, grownLogsIn);
  player->find();
  player->game.hand.advance(3);
  Standing before(*player);
  int asked = 0;
  server.with([&](Realm& realm) {
    // From here on the server still does what it is asked, but its answers don't arrive. The
    // counter sees the requests on the server's side.
    realm.switches.lose = true;
    auto& service = realm.services[service::normalBattle.name];
    service = [&asked, keep = service](Call& call) {
      ++asked;
      return keep(call);
    };
  });
  player->attack();
  // The game asks for the same battle again and again. The count is read through the server
  // because that is where it is written.
  EXPECT_TRUE(
      player->game.hand.waitUntil([&] { return server.with([&](Realm&) { return asked; }) >= 3; }, 300));
  const Value honor = honorOnServer();
  EXPECT_EQ(player->i.battle.attacks.whyNot().key, "BattleNeedWait");
  server.with([](Realm& realm) { realm.switches.lose = false; });
  open(device);
  // It was asked for at least three times and still fought once. The same honor before and after
  // tells that the last request brought the old battle and not a new one.
  EXPECT_EQ(settle(before), 1);
  EXPECT_EQ(honorOnServer(), honor);

  // On another device nothing comes again, nor on the first one when it is back.
  Standing after(*player);
  open(other, grownLogsIn);
  EXPECT_EQ(settle(after), 0);
  open(device);
  EXPECT_EQ(settle(after), 0);
  EXPECT_EQ(player->i.battle.reports(Report::attacker).size(), 1U) << "it can be read on";
}

TEST_F(KilledTest, AnotherDeviceBringsTheLootHome) {
  open(device, grownLogsIn);
  const Standing before = attack();
  open(other, grownLogsIn);
  // The first device has paid the stamina but was closed before the battle was over, so the second
  // one credits the report. Back on the first, nothing is left to count.
  EXPECT_EQ(settle(before), 1);
  Standing after(*player);
  open(device);
  EXPECT_EQ(settle(after), 0);
}

// Such a server brings no report again: each is settled where it came.
TEST_F(KilledTest, APlainServerLeavesTheLootToTheFirstDevice) {
  // This has to be set before the first game connects.
  server.speakPlainly();
  open(device, grownLogsIn);
  const Standing before = attack();
  open(other, grownLogsIn);
  EXPECT_EQ(settle(Standing(*player)), 0);
  // Both rounds compare with the same standing from before the attack. One battle in each means
  // that the second start credits nothing again.
  for (int again = 0; again < 2; ++again) {
    open(device);
    EXPECT_EQ(settle(before), 1);
  }
}

// What tells that it is paid is kept for a day, and trimmed with the answer that brings the report.
TEST_F(KilledTest, AnotherDeviceCountsNoBattleAgainHoweverLateItIs) {
  open(device, grownLogsIn);
  const Standing before = attack();
  // The game is closed first, so that nobody is there to credit the report while two days pass.
  player.reset();
  server.type("time +2d");
  open(other, grownLogsIn);
  player->game.hand.advance(6);
  ASSERT_EQ(player->i.battle.reports(Report::attacker).size(), 1U);
  const Standing after(*player);
  // The sums of settle can't be used here, because stamina comes back in two days. The battle
  // counts tell instead that it was counted once.
  EXPECT_GT(after.exp, before.exp);
  EXPECT_EQ(after.battles, before.battles + 1);
  EXPECT_EQ(after.counted, before.counted + 1);
}

struct LostShieldTest : KilledTest, testing::WithParamInterface<std::string> {};
// The value itself becomes the end of the test's name, so it may hold only letters, digits and
// underscores. The test compares with the same words, so both have to change together.
INSTANTIATE_TEST_SUITE_P(When, LostShieldTest,
                         testing::Values("TheLinkIsOver", "TheGameIsKilled", "HeGoesOnElsewhere"),
                         [](auto& when) { return when.param; });

TEST_P(LostShieldTest, IsPaidOnce) {
  open(device, grownLogsIn);
  player->game.settle();  // the next that he asks is the shield
  const Value sand = player->i.goods.held(good::timeSand);
  server.with([](Realm& realm) { realm.switches.lose = true; });
  // It runs as a routine of the game because its answer is lost and the test can't wait for its
  // result.
  player->game.platform.game().start(
      [this]() -> Routine { std::ignore = co_await addShieldTime(player->i, 2); });
  player->game.hand.pass(3);
  // Three ways to go on without the answer. For TheGameIsKilled there is no branch, as the first
  // start in the loop below does the killing.
  if (GetParam() == "TheLinkIsOver") {
    player->i.r.stop("The server is closed");
    player->game.hand.pass(1);
  }
  server.with([](Realm& realm) { realm.switches.lose = false; });
  if (GetParam() == "HeGoesOnElsewhere") {
    open(other, grownLogsIn);
    player->game.hand.advance(3);
  }
  // The first start settles what was left open, and the second shows that it isn't settled again.
  for (const char* start : {"killed before the answer", "and after it"}) {
    SCOPED_TRACE(start);
    open(device);
    player->game.hand.advance(2);
    // Two hours are 7,200,000 ms, less what has passed since. They cost 7200 sand, so paying twice
    // would show as -14,400 and not paying as about 0.
    EXPECT_GT(getShieldCountdown(player->i), 7'100'000);
    EXPECT_NEAR(static_cast<double>(player->i.goods.held(good::timeSand) - sand), -7200, 200);
  }
}

// Such a game never says that it has paid.
TEST_F(KilledTest, AGameThatWasntUpdatedPaysForAShieldOnce) {
  // The server behaves as with a game that doesn't send this field, so it can't learn from it who
  // has paid.
  server.with([](Realm& realm) { hearNothingOf(realm, "shieldAsked"); });
  open(device, grownLogsIn);
  const Value sand = player->i.goods.held(good::timeSand);
  player->game.platform.game().start(
      [this]() -> Routine { std::ignore = co_await addShieldTime(player->i, 1); });
  player->game.hand.advance(5);
  open(other, grownLogsIn);
  player->game.hand.advance(3);
  EXPECT_GT(getShieldCountdown(player->i), 3'500'000);
  // One hour costs 3600, and the change of device must not take it a second time.
  EXPECT_NEAR(static_cast<double>(player->i.goods.held(good::timeSand) - sand), -3600, 200);
}

TEST_F(AttackTest, ALateReportEndsNoOtherBattle) {
  Player grown(server, device.path, grownLogsIn);
  grown.find();
  grown.attack();
  Field battles = grown.i.d.db["battles"];
  battles.AddField("attackReports", DataTree::arr());
  // A report of another mode that was over a millisecond ago, so it is credited at once while the
  // attack is still on its way. It stands first, where the report of that attack can't push it
  // aside.
  battles["attackReports"].Add(
      BSONObject{{"urid", "late"}, {"mode", "campaign"}, {"validTimestamp", grown.i.d.serverTime - 1}});
  grown.game.hand.advance(5);
  EXPECT_TRUE(battles["attackReports"][0]["handled"].b());
  // Crediting it must not end the waiting for the battle that is really under way.
  EXPECT_EQ(grown.i.battle.attacks.whyNot().key, "BattleNeedWait");
}

// --- Refused

TEST_F(AttackTest, ARefusalTakesNothing) {
  Player grown(server, device.path, grownLogsIn);
  DataEngine& i = grown.i;
  auto refuse = [&](const Service& service, bool on) {
    server.with([&](Realm& realm) {
      // It is static because the answer kept by one call is put back by another. Refusing the same
      // service twice in a row would keep the refusal as its answer.
      static std::map<std::string_view, std::function<BSONObject(Call&)>> kept;
      if (on) kept[service.name] = realm.services[service.name];
      realm.services[service.name] = on ? [](Call&) { return failed("no"); } : kept[service.name];
    });
  };
  auto toasted = [&](std::string_view key) {
    return grown.game.hand.waitUntil([&] { return grown.game.hand.sees(grown.game.text(key)); });
  };
  refuse(service::getRandomMatch, true);
  const Value sand = i.goods.held(good::timeSand), stamina = i.goods.held(good::stamina);
  // The game itself has no objection, so the refusal comes from the server and is told by a
  // message. The price of the search isn't kept.
  EXPECT_FALSE(i.battle.search.begin(attack::normal));
  EXPECT_TRUE(toasted("matchNotFound"));
  EXPECT_GE(i.goods.held(good::timeSand), sand);
  refuse(service::getRandomMatch, false);

  grown.find();
  const std::string first = i.battle.search.id();
  server.type("time +10m");
  EXPECT_TRUE(
      grown.game.hand.waitUntil([&] { return i.battle.attacks.whyNotNow().key == "TimeoutRematch"; }));
  // An opponent who was found too long ago can't be attacked, but the search can go on from him
  // and brings somebody new.
  EXPECT_TRUE(i.battle.attacks.attack());
  EXPECT_FALSE(i.battle.search.next());
  EXPECT_TRUE(grown.game.hand.waitUntil([&] { return grown.found == 2; }));

  refuse(service::normalBattle, true);
  grown.attack();
  EXPECT_TRUE(toasted("BattleFailed"));
  // After a failed battle he must not be left waiting for a report that won't come.
  EXPECT_FALSE(i.battle.attacks.whyNot());
  EXPECT_GE(i.goods.held(good::stamina), stamina);
  EXPECT_EQ(grown.db()["battles"]["battleCount"], 1);
  refuse(service::normalBattle, false);
  grown.find();
  grown.attack();
  grown.readReport(server);
}

TEST_F(AttackTest, FiveOpponentsAndThenMore) {
  Player grown(server, device.path, grownLogsIn);
  Hand& hand = grown.game.hand;
  // Enough for nine searches at 750 each, which take 6750.
  grown.i.goods.incTimeSand(50'000);
  grown.find();
  std::set<std::string> seen{grown.i.battle.search.id()};
  for (int n = 0; n < 8; ++n) {
    const Value sand = grown.i.goods.held(good::timeSand);
    int number = grown.i.battle.search.number();
    EXPECT_FALSE(grown.i.battle.search.next());
    EXPECT_EQ(grown.i.battle.search.number(), number + 1) << "there is always somebody to show at once";
    EXPECT_LT(grown.i.goods.held(good::timeSand), sand - 700);
    seen.insert(grown.i.battle.search.id());
    // Gives the game time to fetch more opponents, since eight steps go beyond the first five.
    hand.advance(1);
  }
  // The first one and eight more, with nobody shown twice.
  EXPECT_EQ(seen.size(), 9U);
  grown.i.battle.search.leave();
  hand.advance(1);
  EXPECT_EQ(grown.i.opponents.playerMatchList.Count(), 0);
}

TEST_F(AttackTest, WhoIsPassedOverIsGivenBackOnce) {
  Player grown(server, device.path, grownLogsIn);
  std::string given;
  server.with([&](Realm& realm) {
    for (const Service* service : {&service::getRandomMatch, &service::unlockPlayers}) {
      auto& answer = realm.services[service->name];
      answer = [&given, keep = answer](Call& call) {
        // Both services can carry the list of those given back. Each id is written with a space
        // behind it, so a second return would make the text longer.
        for (FieldView id : call.body["playerUnlockList"]) given += id.text() + ' ';
        return keep(call);
      };
    }
  });
  grown.find();
  const std::string cleo = grown.i.battle.search.id();
  XSONObject& list = grown.i.opponents.playerMatchList;
  // Five opponents and validUntil, which is kept in the same list. Three removals leave Cleo, one
  // other and validUntil.
  ASSERT_EQ(list.Count(), 6);
  for (int n = 0; n < 3; ++n)
    list.RemoveField(std::string(list[1].key()));  // one other is left, and more are asked for
  EXPECT_FALSE(grown.i.battle.search.next());
  grown.game.hand.advance(1);
  EXPECT_EQ(given, cleo + ' ');
  EXPECT_GT(list.Count(), 3);
  EXPECT_FALSE(list.HasField(cleo)) << "he would pay for her again";

  grown.i.battle.search.leave();
  grown.find();
  // She can be found again because she was given back.
  ASSERT_EQ(grown.i.battle.search.id(), cleo);
  grown.attack();
  grown.readReport(server);
  EXPECT_EQ(given, cleo + ' ') << "whoever was attacked is free already";
}

TEST_F(AttackTest, TheFirstBattleIsWonAtOnce) {
  Player ann(server, device.path, annRegisters);
  DataEngine& i = ann.i;
  // The barrack is asked for before the troops, so the second reason shows up once the first is
  // met.
  EXPECT_EQ(i.battle.attacks.whyNot().key, "BattleNeedBarrack");
  i.d.db["buildings"]["barrackLv"] = 1;
  EXPECT_EQ(i.battle.attacks.whyNot().key, "BattleNeedTroop");
  i.d.db["units"]["heavyInfantry"].Merge(
      BSONObject{{"own", 10}, {"unitPhase", 1}, {"atk", 10}, {"health", 276}, {"price", 110}});
  i.sync.setUnits();
  ann.game.hand.advance(3);
  const Value honor = i.goods.held(good::honor);
  ann.find();
  ann.attack();
  // The server's clock isn't moved here: unlike later battles, the first is over almost at once.
  // Its honor still comes from the server and is waited for.
  ann.game.hand.advance(0.1);
  ASSERT_EQ(i.battle.reports(Report::attacker).size(), 1U);
  Report report = i.battle.reports(Report::attacker)[0];
  EXPECT_EQ(report.stars(), 3);
  EXPECT_GT(*report.honor(), 0);
  EXPECT_TRUE(ann.game.hand.waitUntil([&] { return i.goods.held(good::honor) == honor + *report.honor(); }));
  EXPECT_EQ(i.goods.held(good::stamina), 40);
  EXPECT_FALSE(i.battle.attacks.whyNot());
}

TEST_F(AttackTest, UnderAShieldNobodyIsFound) {
  Player grown(server, device.path, grownLogsIn);
  DataEngine& i = grown.i;
  const Value sand = i.goods.held(good::timeSand);
  // Empty as long as the routine runs, which tells a refused shield from one that hasn't been
  // answered.
  std::optional<bool> isProtected;
  auto protect = [&](Value hours) {
    isProtected.reset();
    grown.game.platform.game().start([&]() -> Routine {
      bool done = co_await addShieldTime(i, hours);
      isProtected = done;
    });
    grown.game.hand.waitUntil([&] { return isProtected.has_value(); });
    return *isProtected;
  };
  EXPECT_TRUE(protect(2));
  EXPECT_NEAR(static_cast<double>(i.goods.held(good::timeSand) - sand), -7200, 30);
  EXPECT_NEAR(static_cast<double>(getShieldCountdown(i)), 7'200'000, 5000);
  // No second shield can be bought while the first one lasts.
  EXPECT_FALSE(protect(1));
  EXPECT_TRUE(
      grown.game.hand.waitUntil([&] { return grown.game.hand.sees(grown.game.text("ShieldFailed")); }));
  server.type("time +24h");
  EXPECT_TRUE(grown.game.hand.waitUntil([&] { return !whyNotShield(i, 1); }));
  // The shield ended 22 hours ago, and the countdown stops at 0 instead of going below.
  EXPECT_EQ(getShieldCountdown(i), 0);
}

}  // namespace
