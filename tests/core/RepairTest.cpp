/*
 * Checks what is counted anew from the player's buildings: population, the limits of his stores,
 * and the phase and values of his units. The repair has to give the same result when it runs
 * again, and then without marking or writing anything. Buildings it has no data for must not spoil
 * the rest. The last test cuts borrowed troops down to what the player may have.
 */
#include "core/Repair.h"

#include "core/Sync.h"
#include "tests/core/RulesGame.h"

namespace {

struct RepairTest : testing::Test {
  RulesGame game{R"({
    "playerInfo": {"maxPopulation": 5, "money": {"maxPoints": 50000}, "material": {"maxPoints": 1}},
    "units": {"heavyInfantry": {"unitPhase": 1, "atk": 70, "health": 0, "currentPower": 9, "star": 4}, "navy": {"unitPhase": 0}},
    "buildings": {"buildingCount": 8, "1": {"type": "Treasury", "lv": 1}, "2": {"type": "Treasury", "lv": 3},
                  "3": {"type": "Camp", "lv": 0}, "5": {"type": "Barrack", "lv": 3}, "6": {"type": "Barrack", "lv": 2},
                  "8": {"type": "Cemetery", "lv": 2}},
    "Buildings": {"Treasury": {"lv1": {"maxMoney": 1000}, "lv3": {"maxMoney": 3000}}, "Camp": {"lv1": {"maxPopulation": 100}},
                  "Barrack": {"lv1": {"unlockUnit": "Swordsman"}, "lv2": {"unlockUnit": "Spearman"}, "lv3": {"unlockUnit": "Pikeman"}}},
    "Units": {"Swordsman": {"unitType": "heavyInfantry", "unitPhase": 1, "atk": 5, "health": 5},
              "Spearman": {"unitType": "heavyInfantry", "unitPhase": 2, "atk": 10, "health": 10},
              "Pikeman": {"unitType": "heavyInfantry", "unitPhase": 3, "atk": 30, "health": 276}}})"};
  DataEngine& i = game.i;
};

// The limit for money is 50000 and the 1000 and 3000 of the two treasuries; material has no store
// and gets the bare 50000. The only camp is at level 0, so population falls to 0. The better
// barrack, at level 3, decides the phase, and the new phase starts with star 1 and no power.
TEST_F(RepairTest, CountsAnewWhatFollowsFromTheBuildings) {
  const BSONObject best(
      R"({"unitPhase":3,"atk":100,"health":276,"currentPower":0,"star":1,"currentPowerMax":0,
                            "currentPowerPercent":0,"price":200,"trainTime":44})");
  for (const char* start : {"the first", "the second"}) {
    SCOPED_TRACE(start);
    dbFix(i);
    EXPECT_EQ(game.at("playerInfo.maxPopulation"), 0);
    EXPECT_EQ(game.at("playerInfo.money.maxPoints"), 54'000);
    EXPECT_EQ(game.at("playerInfo.material.maxPoints"), 50'000);
    EXPECT_EQ(game.at("units.heavyInfantry"), best);
    EXPECT_TRUE(game.at("Units.Spearman.unlock").b());
  }
  // Clears the marks and write signals of the first two runs, so whatever shows up afterwards
  // comes from the third.
  i.sync.take();
  i.d.db.initWriteSignals();
  dbFix(i);
  EXPECT_EQ(i.sync.marked(), SyncMarks::Marks());
  EXPECT_FALSE(i.d.db.isWritable("playerInfo"));
}

// An unknown type and levels that the tables lack are passed over: the sum stays 54000 and the
// phase 3.
TEST_F(RepairTest, WhatItCannotCountDisturbsNothingElse) {
  i.d.db["buildings"]["4"] = BSONObject{{"type", "Temple"}, {"lv", 1}};
  i.d.db["buildings"]["7"] = BSONObject{{"type", "Treasury"}, {"lv", 9}};  // the table has no such level
  i.d.db["buildings"]["9"] = BSONObject{{"type", "Barrack"}, {"lv", 9}};
  dbFix(i);
  EXPECT_EQ(game.at("playerInfo.money.maxPoints"), 54'000) << "what is known counts";
  EXPECT_EQ(game.at("playerInfo.material.maxPoints"), 50'000);
  EXPECT_EQ(game.at("units.heavyInfantry.unitPhase"), 3);

  // Building 7 can't be counted, so 54000 is merely the least that the limit can be, and a higher
  // one stands.
  i.d.db["playerInfo"]["money"]["maxPoints"] = 90'000;
  updateCaps(i);
  EXPECT_EQ(game.at("playerInfo.money.maxPoints"), 90'000) << "a store must not shrink because of that";
}

// Of 1000 population, 15 percent is 150, and at 4 for each tank that makes 37, rounded down; 20
// percent makes exactly 50. A number below zero becomes 0.
TEST(BroArmyRepair, TakesWhatIsMoreThanHeMayBorrow) {
  struct Case {
    const char* what;
    Value own, ratio, left;
  };
  // 2000000000 still fits into 32 bits, but not when multiplied by the population of 4.
  for (const Case& one :
       {Case{"too many", 50, 15, 37}, Case{"as many as he may", 50, 20, 50}, Case{"a debt", -3, 15, 0},
        Case{"nobody knows how many he may", 50, 0, 50}, Case{"beyond 32 bits", 2'000'000'000, 15, 37}}) {
    RulesGame game(R"({"playerInfo":{"maxPopulation":1000},"Units":{"Tank":{"population":4}},
                       "units":{"broArmy":{"unitType":"cavalry","unitPhase":3}}})");
    game.i.d.db["units"]["broArmy"]["own"] = one.own;
    // A ratio of 0 is not written at all, which stands for settings without one; the troops are
    // then left alone.
    if (one.ratio) putAt(game.i.d.db, "gameSettings.broControl.borrowRatio", one.ratio);
    checkBroArmy(game.i);
    EXPECT_EQ(game.at("units.broArmy.own"), one.left) << one.what;
  }
}

}  // namespace
