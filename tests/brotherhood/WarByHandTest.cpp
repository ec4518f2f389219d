// Two brotherhoods at war, and a friend who is avenged: everything here is pressed.
#include "battle/BattleRules.h"
#include "battle/CtlReportUI.h"
#include "brotherhood/BrotherhoodRules.h"
#include "core/BroWar.h"
#include "core/Goods.h"
#include "server/BroWars.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "tests/shared/PlayedGame.h"

class CtlBroInfoUI;
class CtlBroWarUI;

namespace {

// Holds the server and three device folders that each test shares out among its players. A folder
// given to a second game stands for the same device started again.
struct WarByHand : testing::Test {
  TestServer server;
  TestFolder first, second, third;

  // Arms one soldier type for the four players on the server before a game logs in, so that each
  // of them starts with 160 heavy infantry, 500 glory medals and one battle behind them.
  WarByHand() {
    server.with([](Realm& realm) {
      settleExamples(realm);
      for (const char* name : {"Alba", "Bo", "Dora", "Finn"}) {
        Field player = realm.store.change(record::player, realm.players.find(name));
        player["buildings"]["barrackLv"] = 3;
        player["battles"]["gloryMedals"] = 500;
        player["battles"]["battleCount"] = 1;
        // The first pair is spelled out so that the type of the list can be deduced; the braced
        // ones after it take that type.
        for (auto [what, number] : {std::pair("own", 160), {"unitPhase", 1}, {"atk", 10}, {"health", 276}})
          player["units"]["heavyInfantry"][what] = number;
      }
    });
  }

  // Puts the two brotherhoods at war straight on the server, for tests that are not about the
  // matching. Both have to search: one search alone only waits for an opponent.
  void beginWar() {
    server.with([](Realm& realm) {
      brotherhoods::settleExamples(realm);
      wars::search(realm, "gatekeepers");
      wars::search(realm, "lanterns");
    });
  }
  // The heartbeat interval decides how soon a game hears of changes that others made. The default
  // of 1 keeps it up to date; 1000 in effect leaves it with what it learned at login.
  std::unique_ptr<PlayerByHand> play(const TestFolder& device, const WayIn& how, double heartbeats = 1) {
    return std::make_unique<PlayerByHand>(server, device, how, heartbeats);
  }
  // Goes past the menus, which only the first test walks through, and lets half a second pass
  // before the panel is used.
  template <class Panel>
  static void open(PlayerByHand& game) {
    game.hand.find<UIEngine>().open<Panel>();
    game.hand.advance(0.5);
  }
  void attack(PlayerByHand& game) {
    // Cleared before the attack because ends() waits for this flag; one left over from an earlier
    // battle would end that wait at once.
    game.engine().badges.newAttackReport = false;
    game.press("CtlBattleUI/BtnAttack");
    game.hand.advance(1);
    game.hand.settle();
  }
  // Moves the server's clock past the end of the battle, then waits until the report has reached
  // the game. A failed ASSERT here leaves only this helper, so the test that called it goes on.
  void ends(PlayerByHand& game) {
    server.type("time +10s");
    ASSERT_TRUE(game.hand.waitUntil([&] { return game.engine().badges.newAttackReport; }))
        << game.hand.screen();
  }
  void fight(PlayerByHand& game) {
    attack(game);
    ends(game);
  }
};

TEST_F(WarByHand, TwoBrotherhoodsFightForADay) {
  auto alba = play(first, logsIn("Alba")), dora = play(second, logsIn("Dora"));
  alba->press("Menu/BtnBattle");
  alba->press("CtlBattleEntranceUI/BroWar");
  alba->press("CtlBroWarUI/BroWarSearch");
  ASSERT_TRUE(alba->reads("BroWarMatching"));
  open<CtlBroWarUI>(*dora);
  dora->press("CtlBroWarUI/BroWarSearch");
  for (PlayerByHand* game : {alba.get(), dora.get()}) {
    for (const char* seen : {"Gatekeepers", "Lanterns", "Alba", "Bo", "Dora", "Finn", "0 : 0", "23:59:"})
      EXPECT_TRUE(game->reads(seen));
    EXPECT_TRUE(game->reads(game->text("BroWarChanceLeft") + " 3"));
  }

  alba->press("CtlBroWarUI/BroBattleStart");
  for (const char* seen : {"3,960", "620", "+26", "4"}) EXPECT_TRUE(alba->reads(seen));
  alba->press("CtlBattleUI/BtnMatch");
  alba->hand.advance(0.5);

  // Nobody reads how the battle ends before it has.
  auto honors = [&] {
    // Both numbers come from Alba's copy of the brotherhood record, her own side first and the
    // opponent second, so one comparison shows whether either has moved.
    FieldView own = alba->engine().brotherhood.record();
    return std::pair(own["gloryMedals"].GetNumber(), own["oppBro"]["gloryMedals"].GetNumber());
  };
  const auto before = honors();
  attack(*alba);
  open<CtlBroWarUI>(*alba);
  // The chance is spent as soon as the attack begins, 3 to 2, while the score and the medals have
  // to wait for the end of the battle.
  EXPECT_TRUE(alba->reads(alba->text("BroWarChanceLeft") + " 2"));
  for (PlayerByHand* game : {alba.get(), dora.get()}) {
    // Three seconds at an interval of one give the server time to tell either side too much. The
    // score must still be 0 : 0 for the attacker and for the attacked.
    game->hand.advance(3);  // with some heartbeats
    EXPECT_TRUE(game->reads("0 : 0"));
  }
  EXPECT_EQ(honors(), before);
  ends(*alba);
  // The honor may be negative, so the checks below compare with zero and not with a fixed win. A
  // report without honor counts as 0 and fails the next line.
  const Value points = alba->engine().battle.reports(Report::attacker)[0].honor().value_or(0);
  EXPECT_NE(points, 0);
  EXPECT_EQ(alba->player()["broBattleCount"], 1);
  EXPECT_TRUE(alba->reads(std::to_string(points) + " : 0"));
  // Each side reads its own points first: a result of 12 would be "12 : 0" for Alba and "0 : 12"
  // for Dora.
  EXPECT_TRUE(dora->reads("0 : " + std::to_string(points)));
  EXPECT_NE(honors(), before);

  server.type("time +24h");
  // Alba's game has to learn that the day is over before she presses, so it is waited for here.
  ASSERT_TRUE(alba->hand.waitUntil([&] { return !!alba->engine().brotherhood.war.whyNotAttack(); }));
  alba->press("CtlBroWarUI/BroBattleStart");
  EXPECT_TRUE(alba->reads("BroWarClosed"));
  server.type("time +10m");
  for (PlayerByHand* game : {alba.get(), dora.get()}) {
    game->press("CtlBroWarUI/History");
    // Alba has won exactly when the points are positive. With 12 points she reads WIN and Dora,
    // for whom the two sides of the comparison differ, reads LOST; with -12 it is the other way
    // round.
    EXPECT_TRUE(game->reads((game == alba.get()) == (points > 0) ? "WIN" : "LOST"));
    game->press("CtlBroWarUI/BroWar");
    EXPECT_TRUE(game->reads("BroWarSearch"));
  }
}

TEST_F(WarByHand, AnAttackCountsOnceAndWhoIsLateReadsWhy) {
  beginWar();
  auto alba = play(first, logsIn("Alba"));
  auto chances = [&] { return alba->engine().brotherhood.war.chanceLeft(); };
  open<CtlBroWarUI>(*alba);
  alba->press("CtlBroWarUI/BroBattleStart");
  ASSERT_TRUE(alba->hand.waitFor("CtlBattleUI", 15));
  // The attack is pressed while the server's lose switch is on, and the switch goes off three
  // seconds later. However that attack comes through, it may cost one chance, count as one battle
  // and leave one report.
  server.with([](Realm& realm) { realm.switches.lose = true; });
  alba->press("CtlBattleUI/BtnAttack");
  alba->hand.pass(3);
  server.with([](Realm& realm) { realm.switches.lose = false; });
  ASSERT_TRUE(alba->hand.waitUntil([&] { return chances() == 2; })) << alba->hand.screen();
  server.type("time +10s");
  ASSERT_TRUE(alba->hand.waitUntil([&] { return alba->engine().badges.newAttackReport; }));
  EXPECT_EQ(alba->engine().battle.reports(Report::attacker).size(), 1U);
  EXPECT_EQ(alba->player()["broBattleCount"], 1);
  // Asked again after the report, since the end of the battle must not take a second chance.
  EXPECT_EQ(chances(), 2);

  // With heartbeats this far apart Bo's game is not told that the day has passed. He can still
  // press the button, and the refusal comes in answer to the press.
  auto bo = play(second, logsIn("Bo"), 1000);
  open<CtlBroWarUI>(*bo);
  server.type("time +24h");
  bo->press("CtlBroWarUI/BroBattleStart");
  EXPECT_TRUE(bo->reads("BroWarClosed"));
}

TEST_F(WarByHand, WhoIsThrownOutMeanwhileLandsInTheCity) {
  beginWar();
  auto bo = play(first, logsIn("Bo"));
  open<CtlBroWarUI>(*bo);
  // Holds whichever search is not installed at the moment. Each change() swaps it with the
  // server's own, so the first call brings the failing one in and the second puts the real one
  // back.
  std::function<BSONObject(Call&)> search = [](Call&) { return failed("TryLater"); };
  auto change = [&] {
    server.with([&](Realm& realm) {
      std::swap(realm.services[service::getRandomBrotherhoodMemberMatch.name], search);
    });
  };
  change();
  bo->press("CtlBroWarUI/BroBattleStart");
  EXPECT_TRUE(bo->toasts("TryLater"));
  change();
  bo->press("CtlBroWarUI/BroBattleStart");
  ASSERT_TRUE(bo->reads("CtlBattleUI"));
  // He leaves on the server's side while his game already shows the opponent, so the news reaches
  // him in the middle of the battle screen.
  server.with([](Realm& realm) { brotherhoods::leave(realm, realm.players.find("Bo")); });
  ASSERT_TRUE(bo->toasts("BroKicked"));
  // The toast does not close the panel under him. He leaves it himself, and no other popup may
  // wait behind it.
  EXPECT_TRUE(bo->reads("CtlBattleUI"));
  bo->hand.key(Key::escape);
  bo->hand.advance(0.5);
  EXPECT_FALSE(bo->hand.find<UIEngine>().activePopupUI()) << bo->hand.screen();
}

TEST_F(WarByHand, WhoIsKilledHasFoughtOnceOrNotAtAll) {
  beginWar();
  // Held as the base type because the games started after each kill are plain PlayedGame objects.
  std::unique_ptr<PlayedGame> alba = play(first, logsIn("Alba"));
  auto held = [&](const Good& good, std::string_view id = {}) { return alba->engine().goods.held(good, id); };
  // Counts the reports checked so far and is carried from round to round, so a round without a
  // battle adds nothing. It relies on new reports being added at the end of the array.
  Value battles = 0;
  for (double moment : {0.1, 0.3, 2.}) {
    SCOPED_TRACE(moment);
    // Taken anew in each round, since the engine it refers to goes away with the game at the reset
    // below.
    BattleRules& battle = alba->engine().battle;
    ASSERT_TRUE(alba->hand.waitUntil([&] { return !battle.search.whyNot(attack::broWar); }));
    EXPECT_FALSE(battle.search.begin(attack::broWar));
    ASSERT_TRUE(alba->hand.waitUntil([&] { return battle.search.mode(); })) << alba->hand.screen();
    // Noted after the match is found and before the attack, so that the new reports alone must
    // explain every difference after the restart.
    Value troops = held(good::unit, "heavyInfantry"), exp = held(good::exp), money = held(good::money);
    EXPECT_FALSE(battle.attacks.attack());
    alba->hand.advance(moment);
    // The old game has to be gone before the next one starts in the same folder; a plain
    // assignment would create the new one first.
    alba.reset();
    alba = std::make_unique<PlayedGame>(server, first.path, [](StartOptions& o) { o.heartbeatInterval = 1; });
    ASSERT_TRUE(alba->reachesMain());
    server.type("time +10s");
    alba->hand.advance(6);

    FieldView reports = alba->engine().d.db["battles"]["attackReports"];
    for (; battles < reports.Count(); ++battles) {
      EXPECT_TRUE(reports[battles]["handled"].b());
      troops -= reports[battles]["unitsLost"]["heavyInfantry"].GetNumber();
      exp += reports[battles]["expGained"].GetNumber();
      money += reports[battles]["oppLootMoneyWithReward"].GetNumber();
    }
    EXPECT_EQ(held(good::unit, "heavyInfantry"), troops);
    EXPECT_EQ(held(good::exp), exp);
    EXPECT_EQ(held(good::money), money);
    EXPECT_EQ(alba->player()["broBattleCount"].GetNumber(), battles);
    // Chances, battle count and reports have to agree. If the first kill comes too early and the
    // second does not, the rounds end with 3 and then 2 chances.
    EXPECT_EQ(alba->engine().brotherhood.war.chanceLeft(), 3 - battles);
  }
  // Without this the test would also pass if no attack had ever reached the server.
  EXPECT_GT(battles, 0);
}

TEST_F(WarByHand, OfABrokenRecordTheRestIsShown) {
  auto alba = play(first, logsIn("Alba"), 1000);  // no better one comes
  // The true record has to arrive and settle before it is damaged, or it could overwrite what is
  // set below.
  ASSERT_TRUE(alba->hand.waitUntil([&] { return alba->engine().brotherhood.members().size() == 2; }));
  alba->hand.settle();
  Field record = alba->engine().d.db["brotherhood"];
  // At war for another hour, but with an empty report and with a wanted list whose first entry has
  // no fields. The second entry, Mallory, must still be shown.
  record["warStatus"] = broWar::atWar;
  record["warUntil"] = alba->engine().d.serverTime + 3'600'000;
  record["warReports"] = BSONObject::arr({BSONObject::obj()});
  record["wantedList"] = BSONObject(R"([{}, {"attackerName": "Mallory"}])");
  // Emptied here so that the last check sees only errors that the broken record caused.
  alba->platform.log.clear();
  open<CtlBroWarUI>(*alba);
  EXPECT_TRUE(alba->reads("Gatekeepers"));
  alba->press("CtlBroWarUI/BroBattleStart");
  EXPECT_TRUE(alba->reads("BroWarNoChance"));
  alba->press("CtlBroWarUI/History");
  open<CtlBroInfoUI>(*alba);
  alba->press("CtlBroInfoUI/Revenge");
  EXPECT_TRUE(alba->reads("Mallory"));
  EXPECT_EQ(alba->platform.errors(), "");
}

TEST_F(WarByHand, AFriendIsAvenged) {
  // Gives Alba a battle in which she is the defender, which the request for revenge starts from.
  server.type("fight grown Alba");
  auto alba = play(first, logsIn("Alba"));
  auto reports = [&] { return alba->engine().battle.reports(Report::defender); };
  ASSERT_TRUE(alba->hand.waitUntil([&] { return !reports().empty(); }));
  alba->hand.find<UIEngine>().open<CtlReportUI>(std::optional(reports()[0]));
  alba->hand.advance(0.5);
  alba->press("CtlReportUI/BroWanted");
  ASSERT_TRUE(alba->reads("BroWantedRequested"));
  alba->hand.advance(0.5);
  EXPECT_FALSE(alba->hand.sees("CtlReportUI/" + alba->text("BroWanted"))) << "once for each";

  auto bo = play(second, logsIn("Bo"));
  open<CtlBroInfoUI>(*bo);
  bo->press("CtlBroInfoUI/Revenge");
  bo->press("CtlBroWantedUI/BtnRevenge");
  ASSERT_TRUE(bo->hand.waitFor("CtlBattleUI", 15)) << bo->hand.screen();
  // Read once the opponent is on the screen, so that the differences below belong to the fight
  // alone.
  const Value coins = bo->engine().goods.held(good::broCoin),
              stamina = bo->engine().goods.held(good::stamina);
  fight(*bo);
  EXPECT_EQ(bo->engine().goods.held(good::broCoin), coins + 5);
  EXPECT_NEAR(static_cast<double>(bo->engine().goods.held(good::stamina)), static_cast<double>(stamina - 10),
              1);
  open<CtlBroInfoUI>(*bo);
  bo->press("CtlBroInfoUI/Revenge");
  EXPECT_TRUE(bo->reads("Avenged by Bo"));
  bo.reset();

  // The avenged attack as seen from the other side: the report that the target gets names the
  // brotherhood behind it.
  auto grown = play(third, grownLogsIn);
  auto theirs = [&] { return grown->engine().battle.reports(Report::defender); };
  ASSERT_TRUE(grown->hand.waitUntil([&] { return !theirs().empty(); }));
  grown->hand.find<UIEngine>().open<CtlReportUI>(std::optional(theirs()[0]));
  grown->hand.advance(0.5);
  EXPECT_TRUE(grown->reads("BroWanted"));
  EXPECT_TRUE(grown->reads("Gatekeepers"));
}

}  // namespace
