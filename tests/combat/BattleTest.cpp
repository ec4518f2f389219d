/*
 * Fights many battles with a fixed seed and compares the outcome with known odds, then looks at
 * how an army is put together and at what senseless numbers do to it. Players come from Examples,
 * are changed as copies and go through meet() into an Encounter; prepareBattle() turns that into
 * two armies of legions, and fight() plays it with the random numbers it is given. The odds rest
 * on the rules, the settings and the unit table together, so a change in one of them can move the
 * expected numbers.
 */
#include "combat/Battle.h"

#include <gtest/gtest.h>

#include "core/UnitPrices.h"
#include "tests/combat/Examples.h"

namespace {

struct BattleTest : testing::Test, Examples {
  // Of many battles: percentages.
  struct Odds {
    // Sums while the battles run, percentages once oddsOf() returns.
    double won = 0, threeStars = 0, attackerLost = 0;
  };
  Odds oddsOf(const Encounter& encounter, int battles = 1000) const {
    // Prepared once and fought again and again, so a fight has to leave the armies as they were
    // and give the losses in its result. One Random runs through them all: the battles differ, yet
    // the same call gives the same odds.
    Battle battle = prepareBattle(encounter);
    Random random(7);
    Odds odds;
    for (int n = 0; n < battles; ++n) {
      Battle::Result result = battle.fight(random);
      odds.won += result.stars > 0;
      odds.threeStars += result.stars == 3;
      odds.attackerLost += static_cast<double>(result.attacker.lostPart());
    }
    // 630 victories in 1000 battles become 63. The lost parts are fractions of one, so their sum
    // becomes an average percentage in the same way.
    for (double* one : {&odds.won, &odds.threeStars, &odds.attackerLost}) *one *= 100. / battles;
    return odds;
  }

  // One player with units of a single kind, for so much gold.
  BSONObject only(const Unit& unit, Value gold) const {
    BSONObject player = grown;
    // Every type is emptied first, so that the chosen one stands alone.
    for (std::string_view type : kUnitTypes) player["units"][type]["own"] = 0;
    FieldView row = unitTable[unit.name];
    Field own = player["units"][unit.type];
    own["unitPhase"] = unit.phase;
    own["atk"] = row["atk"];
    own["health"] = row["health"];
    // Equal gold, not equal numbers, makes armies of different types comparable. The abilities set
    // below are the same for each type.
    own["own"] = gold / calculatePrice(row["atk"].GetNumber(), row["health"].GetNumber());
    for (auto [name, value] : {std::pair("atkSpeed", 50),
                               {"atkAccuracy", 50},
                               {"atkSplash", 20},
                               {"atkCriticalOdd", 20},
                               {"miss", 20},
                               {"armor", 5},
                               {"morale", 10},
                               {"united", 10}})
      own[name] = value;
    return player;
  }
};

TEST_F(BattleTest, TheStrongerArmyWinsAndLuckHasASay) {
  struct Row {
    const char* defenderHas;
    double factor;
    Odds expected;
  };
  const Row rows[] = {
      {"half as many", 0.5, {99, 53, 9}},
      {"three quarters", 0.75, {92, 4, 15}},
      {"as many", 1, {63, 0, 22}},
      {"a quarter more", 1.25, {27, 0, 28}},
      {"half as many more", 1.5, {6, 0, 34}},
      {"twice as many", 2, {0, 0, 45}},
  };
  std::printf("%-20s %8s %8s %14s\n", "the defender has", "won", "3 stars", "attacker lost");
  for (const Row& row : rows) {
    BSONObject defender = times(row.factor);
    Odds odds = oddsOf(meet(grown, defender));
    std::printf("%-20s %6.0f %% %6.0f %% %12.0f %%\n", row.defenderHas, odds.won, odds.threeStars,
                odds.attackerLost);
    // A share of 1000 battles has a standard deviation of at most about 1.6 points, so 5 leaves
    // room for other random numbers but not for clearly different odds.
    EXPECT_NEAR(odds.won, row.expected.won, 5) << row.defenderHas;
    EXPECT_NEAR(odds.threeStars, row.expected.threeStars, 5) << row.defenderHas;
    EXPECT_NEAR(odds.attackerLost, row.expected.attackerLost, 5) << row.defenderHas;
  }
}

TEST_F(BattleTest, ThereAreSurprises) {
  BSONObject quick = grown, more = times(1.5);
  // Without it, an attacker facing half as many units more wins only 6 battles in 100, as the
  // table above has it.
  quick["strategies"] = BSONObject{{"WindBlitz", BSONObject{{"strength", 500}, {"valid", true}}}};
  EXPECT_NEAR(oddsOf(meet(quick, more)).won, 60, 5) << "with a strategy";

  // At equal gold no type is hopeless against another.
  for (std::string_view type : kUnitTypes)
    for (std::string_view other : kUnitTypes) {
      if (type == other) continue;
      BSONObject attacker = only(*findUnit(type, 1), 50'000), defender = only(*findUnit(other, 1), 50'000);
      double won = oddsOf(meet(attacker, defender), 300).won;
      // The range leans towards the attacker, who wins 63 in 100 even against his like.
      EXPECT_GE(won, 45) << type << " against " << other;
      EXPECT_LE(won, 92) << type << " against " << other;
    }
  BSONObject pikemen = only(*findUnit("heavyInfantry", 3), 50'000),
             horsemen = only(*findUnit("cavalry", 2), 50'000);
  EXPECT_NEAR(oddsOf(meet(pikemen, horsemen)).won, 86, 5);
}

// What is left over of a blow, whom it strikes, what comes back: the numbers of one legion against another.
TEST_F(BattleTest, ArmiesAreMadeOfWhatTheirUnitsCan) {
  BSONObject player = only(*findUnit("cavalry", 2), 10'000);
  Field unit = player["units"]["cavalry"];
  for (auto [name, value] : {std::pair("armor", 100), {"atkAccuracy", 50}, {"miss", 300}, {"own", 1001}})
    unit[name] = value;
  player["playerInfo"]["militaryReduce"] = 30;
  player["units"]["broArmy"] =
      BSONObject{{"unitType", "navy"}, {"unitPhase", 3}, {"own", 10}, {"atk", 20}, {"health", 50}};
  Battle battle = prepareBattle(meet(player, player));
  // The cavalry and the borrowed navy; types without units make no legion.
  ASSERT_EQ(battle.attacker.count, 2u);
  const Legion& horse = battle.attacker.all[0];
  EXPECT_EQ(horse.own, 1001);
  EXPECT_FLOAT_EQ(horse.armor, 0.6f);
  // This and the next value fit x / (100 + x) in percent: 50 of 150 is 33, 300 of 400 is 75.
  EXPECT_EQ(horse.atkAccuracy, 33);
  EXPECT_EQ(horse.miss, 75);
  EXPECT_TRUE(battle.attacker.all[1].isBorrowed);
  EXPECT_EQ(battle.attacker.all[1].targets, &targetsOf(5, 2)) << "the highest phase in the table";
  // The reduction weakens him only in defence: 1001 * 0.7 = 700.7, rounded to 701, while the same
  // player attacks with all 1001.
  EXPECT_EQ(battle.defender.all[0].own, 701);
  player["playerInfo"]["militaryReduce"] = 95;
  // A reduction of 95 would leave 50, but a tenth still stands: 100.1, rounded to 100.
  EXPECT_EQ(prepareBattle(meet(player, player)).defender.all[0].own, 100);
}

TEST_F(BattleTest, WhatCanNotBeIsFoughtAllTheSame) {
  const std::map<std::string, std::string> changes = {
      {"no army", R"({"own":0})"},
      {"no health", R"({"health":0})"},
      {"no attack", R"({"atk":0})"},
      {"an unknown phase", R"({"unitPhase":99})"},
      {"two thousand million units", R"({"own":2000000000,"atk":100000,"health":3000000})"},
      {"less than nothing", R"({"own":-5,"atk":-7,"armor":-100,"atkSpeed":-1,"miss":-100})"},
      {"beyond all numbers",
       R"({"own":9223372036854775807,"atk":9223372036854775807,"health":9223372036854775807,
                                 "atkCriticalTimes":9223372036854775807,"atkSpeed":9223372036854775807})"},
  };
  const BSONObject nothing = BSONObject::obj();
  for (const auto& [what, change] : changes) {
    SCOPED_TRACE(what);
    BSONObject strange = grown;
    // Only the named fields are replaced, in each type; the others stay as they are in the
    // example.
    for (std::string_view type : kUnitTypes) strange["units"][type].Merge(BSONObject(change));
    // The strange army attacks, defends, meets itself and meets a player without any data.
    for (auto& encounter :
         {meet(strange, grown), meet(grown, strange), meet(strange, strange), meet(strange, nothing)})
      for (FieldView settings : {FieldView(this->settings), FieldView(nothing)}) {
        Encounter one = encounter;
        one.gameSettings = settings;
        Random random(3);
        Battle battle = prepareBattle(one);
        Battle::Result result = battle.fight(random);
        for (const Army* army : {&result.attacker, &result.defender})
          for (const Legion& legion : army->legions()) {
            EXPECT_GE(legion.lost, 0);
            EXPECT_LE(legion.lost, legion.own);
          }
        BSONObject report = writeReport(one, battle, result, random, {"u1", 5});
        // The loot lies between nothing and the defender's money; a defender without data, or with
        // less than nothing, counts as having 0.
        EXPECT_GE(report["oppLootMoney"].GetNumber(), 0);
        EXPECT_LE(report["oppLootMoney"].GetNumber(),
                  std::max<Value>(0, one.defender["playerInfo"]["money"]["curPoints"].GetNumber()));
      }
  }
}

}  // namespace
