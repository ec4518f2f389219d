/*
 * Holds the estimates around a battle to worked numbers: honour, loot and experience, what spies
 * see of an army, and the counts of loot and victories kept in playerInfo. Loot goes through
 * loot(), which starts a new Random at each call, so two results differ only by what the test has
 * changed. The last two tests write into the player through a Field, and each of their results
 * rests on the calls before it, so their order matters.
 */
#include "combat/Estimates.h"

#include <gtest/gtest.h>

#include "combat/LootLimits.h"
#include "tests/combat/Examples.h"

namespace {

struct EstimatesTest : testing::Test, Examples {
  BattleLoot loot(FieldView attacker, FieldView opponent, const BattleMode& mode = battle::normal,
                  int stars = 3, bool isNationWar = false) const {
    Random random(5);
    return getBattleLootInfo({attacker, opponent, settings, 1000, isNationWar}, mode, stars, random);
  }
};

TEST_F(EstimatesTest, HonourComesFromWhoIsStronger) {
  struct Row {
    const char* what;
    HonorOf honor;
    int stars;
    BattleHonor expected;
  };
  // One star is worth about a third of three: 19 * 0.33 = 6.27 gives 6, and -12 * 0.33 = -3.96
  // gives -4. With no star at all defenseLose is still -1.
  const Row rows[] = {
      {"his like", {1240, 1240, 8}, 3, {19, -8, 8, -12}},
      {"one star", {1240, 1240, 8}, 1, {6, -8, 8, -4}},
      {"a defeat", {1240, 1240, 8}, 0, {0, -8, 8, -1}},
      {"somebody far above", {0, 1900, 8}, 3, {30, -1, 1, -30}},
      {"somebody far below", {1800, 0, 8}, 3, {0, -28, 28, -1}},
      {"at the ceiling of his barrack", {2400, 2400, 8}, 3, {0, -11, 0, -12}},
  };
  for (const Row& row : rows) {
    BattleHonor honor = getBattleHonorInfo(settings, row.honor, row.stars);
    EXPECT_EQ(honor.attackWin, row.expected.attackWin) << row.what;
    EXPECT_EQ(honor.attackLose, row.expected.attackLose) << row.what;
    EXPECT_EQ(honor.defenseWin, row.expected.defenseWin) << row.what;
    EXPECT_EQ(honor.defenseLose, row.expected.defenseLose) << row.what;
  }
  EXPECT_EQ(getHonorStageNr(settings, 1240), 13);
  // Beyond the ends of the scale the stage is held, here at 30 and below at 1.
  EXPECT_EQ(getHonorStageNr(settings, 1'000'000), 30);
  EXPECT_EQ(getHonorStageNr(settings, -5), 1);
  EXPECT_EQ(getHonorGroupNr(settings, 1240), 5);
}

TEST_F(EstimatesTest, LootIsAShareWithinLimits) {
  BattleLoot full = loot(grown, grown);
  // 30 percent of 42'000.
  EXPECT_EQ(full.money.amount, 12'600);
  EXPECT_EQ(full.money.percent, 30);
  EXPECT_EQ(full.material.amount, 3704);
  EXPECT_EQ(full.civRes.amount, 250);
  EXPECT_EQ(full.resHonorReward, 2200);
  EXPECT_EQ(loot(grown, grown, battle::normal, 0).resHonorReward, 0) << "it is for victories";
  EXPECT_EQ(getBattleExpInfo(settings, battle::normal, 3), 100);
  EXPECT_EQ(getBattleExpInfo(settings, battle::campaign, 3), 150);
  EXPECT_EQ(getBattleExpInfo(settings, battle::normal, 0), 30);

  // One star brings 12'600 * 0.33.
  EXPECT_EQ(loot(grown, grown, battle::normal, 1).money.amount, 4158);
  // 40 percent of the 42'000 instead of 30.
  EXPECT_EQ(loot(grown, grown, battle::normal, 3, true).money.amount, 16'800)
      << "his nation is at war with ours";
  EXPECT_EQ(loot(grown, grown, battle::target, 3, true).money.amount, 12'600) << "a revenge is no war";
  BSONObject robbed = grown;
  // In a normal battle 95 takes away no more than 90 percent and leaves 1260 of the 12'600. In a
  // revenge the same 95 is what remains: 12'600 * 0.95 = 11'970.
  robbed["playerInfo"]["moneyLootReduce"] = 95;
  EXPECT_EQ(loot(grown, robbed).money.amount, 1260);
  EXPECT_EQ(loot(grown, robbed, battle::target).money.amount, 11'970)
      << "in a revenge it is the share that is left";
  BSONObject rich = grown, beginner = grown;
  rich["playerInfo"]["money"]["curPoints"] = 10'000'000;
  beginner["battles"]["gloryMedals"] = 50;
  EXPECT_EQ(loot(beginner, rich).money.amount, 5000) << "the limit of his honour";
  // 30 percent would be 3'000'000, so a limit decides here too.
  EXPECT_LE(loot(grown, rich).money.amount, 45'000);
  EXPECT_EQ(loot(grown, times(0), battle::campaign).money.amount, 3000);
  EXPECT_EQ(loot(grown, grown, battle::arena).money.amount, 0);
}

TEST_F(EstimatesTest, SpiesSeeWhatStandsReady) {
  grown["playerInfo"]["militaryReduce"] = 100;
  grown["units"]["broArmy"] = BSONObject{{"unitType", "navy"}, {"own", 35}, {"unitPhase", 2}, {"star", 3}};
  std::vector<SeenUnits> seen = getBattleUnitsInfo(grown);
  ASSERT_EQ(seen.size(), 7u);
  EXPECT_EQ(seen[0].own, 15) << "a tenth always does";
  EXPECT_EQ(seen[0].health, 955);
  EXPECT_EQ(seen[6].type, "navy");
  // A tenth of 35 is 3.5, rounded to 4. The borrowed units come last, after his own.
  EXPECT_EQ(seen[6].own, 4);
  EXPECT_TRUE(seen[6].isBorrowed);
}

TEST_F(EstimatesTest, WhoLootsMuchInADayGetsLess) {
  Field playerInfo = grown["playerInfo"];
  EXPECT_EQ(getMoneyReduce(playerInfo, 0), 1);
  addLootMoneyStat(playerInfo, settings, 0, 290'000);
  EXPECT_EQ(getMoneyReduce(playerInfo, 5), 1);
  // After the first 290'000 each further 145'000 costs a quarter: a total of 435'000 leaves 0.75,
  // 580'000 a half, 725'000 a quarter. The last amount goes far beyond that and the part stops at
  // 0.
  for (auto [more, part] : {std::pair{145'000, 0.75f}, {145'000, 0.5f}, {145'000, 0.25f}, {1'000'000, 0.f}}) {
    addLootMoneyStat(playerInfo, settings, 5, more);
    EXPECT_FLOAT_EQ(getMoneyReduce(playerInfo, 5), part);
  }
  EXPECT_EQ(getMaterialReduce(playerInfo, 5), 1);
  std::string before = playerInfo.Print();
  // The new day has begun although fewer than 24 hours have passed.
  EXPECT_EQ(getMoneyReduce(playerInfo, 23 * kHour), 1) << "the next day";
  EXPECT_EQ(playerInfo.Print(), before) << "asking changes nothing";
  // Adding, unlike asking, starts the count of the new day: 7, not 1'725'007.
  addLootMoneyStat(playerInfo, settings, 23 * kHour, 7);
  EXPECT_EQ(playerInfo["dailyResourceControl"]["moneyLoot"], 7);
}

TEST_F(EstimatesTest, TheWinRateIsThatOfTheLastBattles) {
  Field playerInfo = grown["playerInfo"];
  // Seven victories in nine would be 77 percent, but with so few results the rate is given as 65.
  // The tenth result makes it count: 7 of 10 is 70.
  for (int n = 0; n < 9; ++n) addRateBattleResult(playerInfo, n < 7 ? 1 : 0);
  EXPECT_EQ(getWinRate(playerInfo), 65);
  addRateBattleResult(playerInfo, 0);
  EXPECT_EQ(getWinRate(playerInfo), 70);
  // Only the last 15 results are kept, so these push out the old ones. A 3 counts as one victory,
  // just like a 1.
  for (int n = 0; n < 15; ++n) addRateBattleResult(playerInfo, 3);
  EXPECT_EQ(playerInfo["rateBattles"].Count(), 15);
  EXPECT_EQ(playerInfo["winRate"], 100);
}

}  // namespace
