// Two brotherhoods at war, and a friend who is avenged: everything here is pressed.
#include "battle/BattleRules.h"
#include "battle/CtlReportUI.h"
#include "brotherhood/BrotherhoodRules.h"
#include "core/BroWar.h"
#include "core/Goods.h"
#include "server/BroWars.h"
#include "server/Brotherhoods.h"
#include "server/Examples.h"
#include "tests/shared/PlayedGame.h"

class CtlBroInfoUI;
class CtlBroWarUI;

namespace {

struct WarByHand : testing::Test {
  TestServer server;
  TestFolder first, second, third;

  WarByHand() {
    server.with([](Realm& realm) {
      settleExamples(realm);
      for (const char* name : {"Alba", "Bo", "Dora", "Finn"}) {
        Field player = realm.store.change(record::player, realm.players.find(name));
        player["buildings"]["barrackLv"] = 3;
        player["battles"]["gloryMedals"] = 500;
        player["battles"]["battleCount"] = 1;
        for (auto [what, number] : {std::pair("own", 160), {"unitPhase", 1}, {"atk", 10}, {"health", 276}})
          player["units"]["heavyInfantry"][what] = number;
      }
    });
  }

  std::unique_ptr<PlayedGame> play(const TestFolder& device, std::string_view name,
                                   std::string_view password = "palisade", double heartbeats = 1) {
    auto game = std::make_unique<PlayedGame>(
        server, device.path, [=](StartOptions& options) { options.heartbeatInterval = heartbeats; });
    EXPECT_TRUE(game->reachesStart()) << game->hand.screen();
    game->logIn(name, password);
    EXPECT_TRUE(game->reachesMain()) << game->hand.screen();
    return game;
  }
  static bool shows(PlayedGame& game, const std::string& words) {
    return game.hand.waitUntil([&] { return game.hand.screen().find(words) != std::string::npos; }, 15);
  }
  static bool reads(PlayedGame& game, std::string_view key) { return shows(game, game.text(key)); }
  static void press(PlayedGame& game, std::string_view panel, std::string_view key) {
    const std::string words = std::string(panel) + '/' + game.text(key);
    auto canBePressed = [&] {
      Node* node = game.hand.seek(words);
      return node && game.hand.whyNot(*node).empty();
    };
    ASSERT_TRUE(game.hand.waitUntil(canBePressed, 15)) << words << '\n' << game.hand.screen();
    game.hand.press(words);
  }
  template <class Panel>
  static void open(PlayedGame& game) {
    game.hand.find<UIEngine>().open<Panel>();
    game.hand.advance(0.5);
  }
  void fight(PlayedGame& game) {
    Badges& badges = game.engine().badges;
    badges.newAttackReport = false;
    press(game, "CtlBattleUI", "BtnAttack");
    game.hand.advance(1);
    game.hand.settle();
    server.type("time +10s");
    ASSERT_TRUE(game.hand.waitUntil([&] { return badges.newAttackReport; })) << game.hand.screen();
  }
};

TEST_F(WarByHand, TwoBrotherhoodsFightForADay) {
  auto alba = play(first, "Alba"), dora = play(second, "Dora");
  press(*alba, "Menu", "BtnBattle");
  press(*alba, "CtlBattleEntranceUI", "BroWar");
  press(*alba, "CtlBroWarUI", "BroWarSearch");
  ASSERT_TRUE(reads(*alba, "BroWarMatching")) << alba->hand.screen();
  open<CtlBroWarUI>(*dora);
  press(*dora, "CtlBroWarUI", "BroWarSearch");
  for (PlayedGame* game : {alba.get(), dora.get()}) {
    for (const char* seen : {"Gatekeepers", "Lanterns", "Alba", "Bo", "Dora", "Finn", "0 : 0", "23:59:"})
      EXPECT_TRUE(shows(*game, seen)) << seen << '\n' << game->hand.screen();
    EXPECT_TRUE(shows(*game, game->text("BroWarChanceLeft") + " 3"));
  }

  press(*alba, "CtlBroWarUI", "BroBattleStart");
  for (const char* seen : {"3,960", "620", "+26", "4"})
    EXPECT_TRUE(shows(*alba, seen)) << seen << '\n' << alba->hand.screen();
  press(*alba, "CtlBattleUI", "BtnMatch");
  alba->hand.advance(0.5);
  fight(*alba);
  FieldView own = alba->engine().brotherhood.record();
  const Value points = own["proPoints"].GetNumber();
  EXPECT_NE(points, 0);
  EXPECT_EQ(alba->player()["broBattleCount"], 1);
  open<CtlBroWarUI>(*alba);
  EXPECT_TRUE(shows(*alba, alba->text("BroWarChanceLeft") + " 2")) << alba->hand.screen();
  EXPECT_TRUE(shows(*alba, std::to_string(points) + " : 0")) << alba->hand.screen();
  EXPECT_TRUE(shows(*dora, "0 : " + std::to_string(points))) << dora->hand.screen();

  server.type("time +24h");
  ASSERT_TRUE(alba->hand.waitUntil([&] { return !!alba->engine().brotherhood.war.whyNotAttack(); }));
  press(*alba, "CtlBroWarUI", "BroBattleStart");
  EXPECT_TRUE(reads(*alba, "BroWarClosed")) << alba->hand.screen();
  server.type("time +10m");
  for (PlayedGame* game : {alba.get(), dora.get()}) {
    press(*game, "CtlBroWarUI", "History");
    EXPECT_TRUE(reads(*game, (game == alba.get()) == (points > 0) ? "WIN" : "LOST")) << game->hand.screen();
    press(*game, "CtlBroWarUI", "BroWar");
    EXPECT_TRUE(reads(*game, "BroWarSearch"));
  }
}

TEST_F(WarByHand, AnAttackCountsOnceAndWhoIsLateReadsWhy) {
  server.with([](Realm& realm) {
    brotherhoods::settleExamples(realm);
    wars::search(realm, "gatekeepers");
    wars::search(realm, "lanterns");
  });
  auto alba = play(first, "Alba");
  auto chances = [&] { return alba->engine().brotherhood.war.chanceLeft(); };
  open<CtlBroWarUI>(*alba);
  press(*alba, "CtlBroWarUI", "BroBattleStart");
  ASSERT_TRUE(alba->hand.waitFor("CtlBattleUI", 15));
  server.with([](Realm& realm) { realm.switches.lose = true; });
  press(*alba, "CtlBattleUI", "BtnAttack");
  alba->hand.pass(3);
  server.with([](Realm& realm) { realm.switches.lose = false; });
  ASSERT_TRUE(alba->hand.waitUntil([&] { return chances() == 2; })) << alba->hand.screen();
  server.type("time +10s");
  ASSERT_TRUE(alba->hand.waitUntil([&] { return alba->engine().badges.newAttackReport; }));
  EXPECT_EQ(alba->engine().battle.reports(Report::attacker).size(), 1U);
  EXPECT_EQ(alba->player()["broBattleCount"], 1);
  EXPECT_EQ(chances(), 2);

  auto bo = play(second, "Bo", "palisade", 1000);
  open<CtlBroWarUI>(*bo);
  server.type("time +24h");
  press(*bo, "CtlBroWarUI", "BroBattleStart");
  EXPECT_TRUE(reads(*bo, "BroWarClosed")) << bo->hand.screen();
}

TEST_F(WarByHand, OfABrokenRecordTheRestIsShown) {
  auto alba = play(first, "Alba", "palisade", 1000);  // no better one comes
  ASSERT_TRUE(alba->hand.waitUntil([&] { return alba->engine().brotherhood.members().size() == 2; }));
  alba->hand.settle();
  Field record = alba->engine().d.db["brotherhood"];
  record["warStatus"] = broWar::atWar;
  record["warUntil"] = alba->engine().d.serverTime + 3'600'000;
  record["warReports"] = BSONObject::arr({BSONObject::obj()});
  record["wantedList"] = BSONObject(R"([{}, {"attackerName": "Mallory"}])");
  alba->platform.log.clear();
  open<CtlBroWarUI>(*alba);
  EXPECT_TRUE(shows(*alba, "Gatekeepers")) << alba->hand.screen();
  press(*alba, "CtlBroWarUI", "BroBattleStart");
  EXPECT_TRUE(reads(*alba, "BroWarNoChance"));
  press(*alba, "CtlBroWarUI", "History");
  open<CtlBroInfoUI>(*alba);
  press(*alba, "CtlBroInfoUI", "Revenge");
  EXPECT_TRUE(shows(*alba, "Mallory")) << alba->hand.screen();
  for (auto& line : alba->platform.log.lines()) EXPECT_NE(line.level, Log::error) << line.text;
}

TEST_F(WarByHand, AFriendIsAvenged) {
  server.type("fight grown Alba");
  auto alba = play(first, "Alba");
  auto reports = [&] { return alba->engine().battle.reports(Report::defender); };
  ASSERT_TRUE(alba->hand.waitUntil([&] { return !reports().empty(); }));
  alba->hand.find<UIEngine>().open<CtlReportUI>(std::optional(reports()[0]));
  alba->hand.advance(0.5);
  press(*alba, "CtlReportUI", "BroWanted");
  ASSERT_TRUE(reads(*alba, "BroWantedRequested")) << alba->hand.screen();
  alba->hand.advance(0.5);
  EXPECT_FALSE(alba->hand.sees("CtlReportUI/" + alba->text("BroWanted"))) << "once for each";

  auto bo = play(second, "Bo");
  open<CtlBroInfoUI>(*bo);
  press(*bo, "CtlBroInfoUI", "Revenge");
  press(*bo, "CtlBroWantedUI", "BtnRevenge");
  ASSERT_TRUE(bo->hand.waitFor("CtlBattleUI", 15)) << bo->hand.screen();
  const Value coins = bo->engine().goods.held(good::broCoin),
              stamina = bo->engine().goods.held(good::stamina);
  fight(*bo);
  EXPECT_EQ(bo->engine().goods.held(good::broCoin), coins + 5);
  EXPECT_NEAR(static_cast<double>(bo->engine().goods.held(good::stamina)), static_cast<double>(stamina - 10),
              1);
  open<CtlBroInfoUI>(*bo);
  press(*bo, "CtlBroInfoUI", "Revenge");
  EXPECT_TRUE(shows(*bo, "Bo " + bo->text("RevengedTitle"))) << bo->hand.screen();
  bo.reset();

  auto grown = play(third, "grown", "grown");
  auto theirs = [&] { return grown->engine().battle.reports(Report::defender); };
  ASSERT_TRUE(grown->hand.waitUntil([&] { return !theirs().empty(); }));
  grown->hand.find<UIEngine>().open<CtlReportUI>(std::optional(theirs()[0]));
  grown->hand.advance(0.5);
  EXPECT_TRUE(reads(*grown, "BroWanted")) << grown->hand.screen();
  EXPECT_TRUE(shows(*grown, "Gatekeepers"));
}

}  // namespace
