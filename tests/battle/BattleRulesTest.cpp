/*
 * Checks the rules of battles on an engine that is filled by hand. A test writes opponents,
 * reports or goods into the player's data, calls a rule and compares what the data hold
 * afterwards. Time is d.serverTime, which the tests move themselves. Reports are credited by
 * battle.attacks.frame(), and the tests that call it twice make sure that the second call changes
 * nothing. The start values of the fixture, such as 50 stamina and 500 gems, are the base of the
 * numbers expected below.
 */
#include "battle/BattleRules.h"

#include "battle/LootDay.h"
#include "battle/Stamina.h"
#include "core/BattleReports.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "tests/combat/Examples.h"
#include "tests/core/RulesGame.h"

namespace {

struct BattleRulesTest : testing::Test, Examples {
  // The player's text is made from the examples in the base class, which is built before this
  // member. The engine's reference needs game and follows it.
  RulesGame game{player()};
  DataEngine& i = game.i;

  std::string player() const {
    BSONObject all = grown;
    all["gameSettings"] = settings;
    all["Units"] = unitTable;
    all["battles"]["battleCount"] = 0;
    all["playerInfo"]["gem"] = 500;
    all["playerInfo"]["pvpData"] = BSONObject{{"currentStamina", 50}, {"usedStamina", 0}, {"nextReset", 0}};
    return all.Print();
  }
  // The list is valid up to this very millisecond, which still counts as valid. A test that moves
  // the time on makes it old.
  void findOpponent(double times) {
    i.opponents.playerMatchList["bob"] = this->times(times);
    i.opponents.playerMatchList["validUntil"] = i.d.serverTime;
  }
};

TEST_F(BattleRulesTest, TheFirstBattleIsWonHoweverItWent) {
  // Nobody has been found yet, so there is no one to fight.
  EXPECT_FALSE(i.battle.attacks.fightFirst("bob"));
  findOpponent(20);
  ASSERT_TRUE(i.battle.attacks.fightFirst("bob"));
  FieldView battles = i.d.db["battles"], report = battles["attackReports"][0];
  EXPECT_EQ(report["stars"], 3);
  EXPECT_EQ(report["oppID"], "bob");
  // The three stars are given whatever happens, but the losses are those of the real fight.
  EXPECT_GT(report["attackerLostPercentage"].GetNumber(), 40) << "he was much too strong";
  EXPECT_EQ(battles["battleCount"], 1);
  EXPECT_TRUE(battles["matchBattling"].b());
}

TEST_F(BattleRulesTest, KnowsWhatAnOpponentIsWorthAndForHowLong) {
  findOpponent(1);
  EXPECT_EQ(i.battle.loot(battle::normal, "bob").money.amount, 12'600);
  EXPECT_EQ(i.battle.loot(battle::normal, "cleo").money.amount, 0);
  EXPECT_EQ(i.battle.honor(battle::normal, "bob").attackWin, 19);
  i.opponents.playerMatchList["bob"]["playerInfo"]["nation"] = "JP";
  i.opponents.nationWarStatus["JP"] = true;
  // War with his nation raises the loot by a third: 12,600 + 4200 = 16,800.
  EXPECT_EQ(i.battle.loot(battle::normal, "bob").money.amount, 16'800);

  EXPECT_TRUE(i.opponents.isOppCacheValid("normal"));
  // One millisecond beyond validUntil is too late for a normal battle. A campaign doesn't depend
  // on it, and the modes below are refused in any case.
  ++i.d.serverTime;
  EXPECT_FALSE(i.opponents.isOppCacheValid("normal"));
  EXPECT_TRUE(i.opponents.isOppCacheValid("campaign"));
  for (const char* mode : {"target", "arena", "broWar", "worldWar"})
    EXPECT_FALSE(i.opponents.isOppCacheValid(mode)) << mode;
}

TEST_F(BattleRulesTest, EachKindOfBattleCountsInItsOwnWay) {
  const struct {
    const char *mode, *deeds;
    int stars;
    Value battles, streak;
    // The streak starts at 3: a won match makes it 4, a lost one 0, and a revenge leaves it at 3.
    // A revenge doesn't count as a match or ask for a rating either.
    const char* rates;
  } rows[] = {{"normal", "matchBattle matchRequest ", 2, 1, 4, R"(["win"])"},
              {"normal", "matchBattle matchRequest ", 0, 1, 0, R"(["lose"])"},
              {"target", "targetBattle ", 3, 0, 3, "[]"}};
  for (const auto& row : rows) {
    SCOPED_TRACE(row.mode + std::to_string(row.stars));
    // A fresh game for each row, which hides the fixture's own, so that no row sees the counts of
    // another.
    RulesGame game(player());
    DataEngine& i = game.i;
    std::string deeds;
    i.deeds.done.connect([&](const Done& done) { (deeds += done.deed.name) += ' '; });
    i.d.db["playerInfo"].Merge(BSONObject(R"({"vip":{"matchWinStreak":3},"rateBattles":[]})"));
    BSONObject report{{"urid", "r"}, {"mode", row.mode}, {"stars", row.stars}, {"handled", false}};
    i.d.db["battles"]["attackReports"] = BSONObject::arr({report});
    // The second frame finds the report handled. Otherwise the deeds would be told twice and the
    // stamina would be 30.
    for (int again = 0; again < 2; ++again) i.battle.attacks.frame();
    EXPECT_EQ(deeds, row.deeds);
    EXPECT_EQ(i.goods.held(good::stamina), 40);
    EXPECT_EQ(game.at("battles.battleCount"), row.battles);
    EXPECT_EQ(game.at("playerInfo.matchBattleCount"), row.battles);
    EXPECT_EQ(game.at("playerInfo.vip.matchWinStreak"), row.streak);
    EXPECT_EQ(game.at("playerInfo.rateBattles").Print(), row.rates);
  }
}

TEST_F(BattleRulesTest, ReportsOfDuelsTellWhatTheCouncilAdds) {
  for (auto [mode, told] : {std::pair(&battle::normal, 5),
                            {&battle::target, 5},
                            {&battle::arena, 5},
                            {&battle::campaign, 0},
                            {&battle::broWar, 0}}) {
    // The reports all hold a buff of 5, so it is the mode alone that decides whether it is told.
    i.d.db["battles"]["attackReports"] =
        BSONObject::arr({BSONObject{{"urid", "r"}, {"mode", mode->name}, {"councilAtkBuff", 5}}});
    EXPECT_EQ(Report(i, Report::attacker, "r").councilBuff(), told) << mode->name;
  }
}

TEST_F(BattleRulesTest, TheFirstLootOfADayTellsOfTheOneBefore) {
  i.d.db["playerInfo"]["dailyResourceControl"] =
      BSONObject(R"({"nextRefresh":1,"moneyLoot":7,"moneyMax":70,"materialLoot":3,"materialMax":30})");
  // Empties what was noted before, so that the next call returns the events of the loot alone.
  game.events();
  // The refresh time is long past, so the first loot tells yesterday's numbers and begins a new
  // day. The second one belongs to that day and tells nothing: 5 + 6 = 11.
  for (Value sand : {5, 6}) countLoot(i, {.timeSand = sand});  // as a bet brings it
  EXPECT_EQ(game.events(),
            "dailyResourceControlMoney 0 7\ndailyResourceControlMoney 0 70\n"
            "dailyResourceControlMaterial 0 3\ndailyResourceControlMaterial 0 30\n");
  EXPECT_EQ(game.at("playerInfo.dailyResourceControl.timeSandLoot"), 11);
}

TEST_F(BattleRulesTest, OnlyCreditedReportsMakeRoom) {
  Field reports = i.d.db["battles"];
  reports["attackReports"] = DataTree::arr();
  // Eight reports, of which r1 isn't over for another millisecond. Five may stay, so the three
  // oldest credited ones go, r0, r2 and r3, while r1 is passed over.
  for (int n = 0; n < 8; ++n)
    reports["attackReports"].Add(BSONObject{
        {"urid", "r" + std::to_string(n)}, {"validTimestamp", n == 1 ? i.d.serverTime + 1 : i.d.serverTime}});
  i.battle.attacks.frame();
  std::string left;
  for (FieldView report : reports["attackReports"]) left += report["urid"].str();
  EXPECT_EQ(left, "r1r4r5r6r7");
  EXPECT_EQ(i.battle.reports(Report::attacker).size(), 4U) << "one is not over yet";
  // The list begins with the newest: r7 is removed here, and r6 comes first after it.
  i.battle.reports(Report::attacker)[0].remove();
  EXPECT_EQ(i.battle.reports(Report::attacker)[0].urid(), "r6");
}

// A device keeps its reports when his data come anew. They can be older than the battle.
TEST_F(BattleRulesTest, AReportBringsWhatHisDataLack) {
  Field db = i.d.db;
  // His data know nothing of the report, though the device has marked it as handled. The data
  // decide, so it is credited, and the second round finds it noted there.
  db["playerInfo"]["handledMessages"] = DataTree::obj();
  db["battles"]["attackReports"] = DataTree::arr({BSONObject{{"urid", "r"}, {"handled", true}}});
  const Value exp = i.goods.held(good::exp);
  for (int n = 0; n < 2; ++n) {
    fileAttackReport(db, BSONObject{{"urid", "r"}, {"expGained", 40}});
    i.battle.attacks.frame();
    EXPECT_EQ(i.goods.held(good::exp), exp + 40);
  }
}

// S is settled, and U isn't. What has a key is brought again by its server, and what has none by nobody.
TEST_F(BattleRulesTest, ReportsOfADeviceOutliveNewData) {
  const struct {
    const char *here, *server, *after;
  } cases[] = {
      {"S Sk U Uk", "", "S Sk U"},
      {"S", "S U", "S"},
      {"Sk U", "Sk Uk", "Sk U Uk"},
      {"", "S U Uk", "Uk"},
  };
  // Makes a player from words: a leading S means handled, and a final k gives the report a key.
  auto reports = [](const std::string& words) {
    XSONObject player{{"battles", BSONObject{{"attackReports", DataTree::arr()}}}};
    std::istringstream all(words);
    for (std::string urid; all >> urid;) {
      BSONObject report{{"urid", urid}, {"handled", urid[0] == 'S'}};
      if (urid.ends_with('k')) report["syncKey"] = "key";
      player["battles"]["attackReports"].Add(report);
    }
    return player;
  };
  for (const auto& one : cases) {
    XSONObject player = reports(one.server);
    // The device's reports come first and the new data second, which are changed in place. In the
    // third case Sk is on both sides and stays single, U is kept from the device, and Uk comes
    // from the server.
    keepAttackReports(reports(one.here), player);
    EXPECT_EQ(player, reports(one.after)) << one.here << " / " << one.server;
  }
}

TEST_F(BattleRulesTest, AttacksTakeStaminaAndEarnRewardsForADay) {
  auto stamina = [&] { return i.goods.held(good::stamina); };
  EXPECT_EQ(readyPvPReward(i), 0);
  payAttack(i, attackStamina(i));
  EXPECT_EQ(stamina(), 40);
  EXPECT_EQ(readyPvPReward(i), 1);
  claimPvPReward(i);
  EXPECT_EQ(readyPvPReward(i), 0);
  // The first reward is claimed, so the next attack makes the second one ready. 0 means that there
  // is none to claim.
  payAttack(i, attackStamina(i));
  EXPECT_EQ(readyPvPReward(i), 2);

  i.d.serverTime += Period::day;
  EXPECT_EQ(readyPvPReward(i), 0) << "a new day";
  i.d.db["playerInfo"]["pvpData"]["currentStamina"] = 9;
  // An attack needs 10. Asking what is lacking takes nothing, so the 9 stay.
  EXPECT_TRUE(i.goods.lacking(attackStamina(i)));
  EXPECT_EQ(stamina(), 9);

  i.d.db["playerInfo"]["pvpData"]["currentStamina"] = 50;
  gemRequestBuyStamina(i);
  // The offer was made at 50. It still holds when 5 points have come back, and no longer with 6.
  for (Value now : {56, 55}) {
    i.d.db["playerInfo"]["pvpData"]["currentStamina"] = now;
    EXPECT_EQ(i.gemUsage.isValid(), now == 55) << "it comes back while he is asked";
  }
  // The price is that of the 50 points missing when he was asked, at six minutes each. He has 55
  // by now and still ends at 100, not at 105.
  const Value price = calcTimeToGem(i, 50 * 6 * kMinute);
  EXPECT_EQ(i.gemUsage.gemUsageInfo["price"], price);
  EXPECT_TRUE(i.gemUsage.doGemUsage());
  EXPECT_EQ(stamina(), 100);
  EXPECT_EQ(i.goods.held(good::gem), 500 - price);
  gemRequestBuyStamina(i);
  EXPECT_FALSE(i.gemUsage.gemUsageInfo) << "there is nothing to buy";
  payAttack(i, attackStamina(i));
  EXPECT_EQ(readyPvPReward(i), 1) << "all nine begin anew";
}

}  // namespace
