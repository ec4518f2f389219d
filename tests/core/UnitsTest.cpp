/*
 * Checks how much room units take, what military power follows from the room there is, how many
 * units may be borrowed, and how unit names relate to types and phases. The player's "units" say
 * which phase he has and how many he owns, while the table "Units" gives the room per named unit;
 * the results come from joining the two.
 */
#include "core/Units.h"

#include "tests/core/RulesGame.h"

namespace {

TEST(Units, TakeRoomAndMakePower) {
  RulesGame game(R"({
    "playerInfo": {"maxPopulation": 1000},
    "units": {"lightInfantry": {"unitPhase": 1, "own": 10, "price": 100}, "heavyInfantry": {"unitPhase": 2, "own": 0, "price": 200},
              "cavalry": {"unitPhase": 3, "own": 3, "price": 300}, "longRange": {"unitPhase": 2, "price": 400},
              "airForce": {"unitPhase": 1, "price": 250}, "navy": {"unitPhase": 3, "price": 250}, "broArmy": {"own": 99}},
    "Units": {"Archer": {"population": 1}, "Spearman": {"population": 2}, "Tank": {"population": 3},
              "Artillery": {"population": 5}, "AirForce": {"population": 10}, "Battleship": {"population": 20}}})");
  Units& units = game.i.units;
  // 10 light infantry at 1 and 3 cavalry at 3 make 10 + 9. A missing "own" counts as none, and the
  // 99 of broArmy are left out.
  EXPECT_EQ(units.updateCurrentPopulation(), 19);
  EXPECT_EQ(game.at("playerInfo.currentPopulation"), 19);
  // A squad is one unit of each type at its present phase: 1 + 2 + 3 + 5 + 10 + 20 = 41 room, at a
  // price of 1500 together. 1000 / 41 is cut to 24.
  EXPECT_EQ(units.calcMilitaryPower(), 24 * 1500);  // 24 squads of 41 fit in

  game.platform.log.clear();
  // Phase 0 is an ordinary state, a type not unlocked yet, and gives 0 without an error. A phase
  // without an entry in the table, or a type that is none, gives 0 as well but is logged.
  EXPECT_EQ(units.getUnitPopulationByTypePhase("navy", 0), 0);
  EXPECT_EQ(game.platform.log.errors(), 0);
  EXPECT_EQ(units.getUnitPopulationByTypePhase("longRange", 3), 0);
  EXPECT_EQ(units.getUnitPopulationByTypePhase("broArmy", 1), 0);
  EXPECT_EQ(game.platform.log.errors(), 2);

  // With every type locked a squad takes no room, which must not end in a division by zero.
  for (std::string_view type : kUnitTypes) game.i.d.db["units"][type]["unitPhase"] = 0;
  EXPECT_EQ(units.calcMilitaryPower(), 0);
}

TEST(Units, CanBeBorrowedAndNamed) {
  RulesGame game(R"({
    "playerInfo": {"maxPopulation": 1001}, "gameSettings": {"broControl": {"borrowRatio": 30}},
    "units": {"heavyInfantry": {"unitPhase": 5}, "navy": {"unitPhase": 0}, "broArmy": {}},
    "Units": {"Pikeman": {"population": 2}, "Tank": {"population": 3}, "Archer": {"population": 1}}})");
  Units& units = game.i.units;
  EXPECT_EQ(units.getMaxBorrowPopulation(), 300);  // of 300.3
  game.i.d.db["units"]["broArmy"] = BSONObject{{"unitType", "heavyInfantry"}, {"unitPhase", 3}, {"own", 160}};
  EXPECT_EQ(units.getBroBorrowedPopulation(), 320);
  // 160 units at 2 each are 320, more than the 300 allowed. The rest is not stopped at 0, so
  // callers have to expect a negative number.
  EXPECT_EQ(units.getMaxBorrowPopulation(), -20);

  // A unit is unlocked once its type has reached its phase: phase 5 is enough for the first name
  // but not for the second, and at phase 0 nothing is.
  for (auto [name, type, isUnlocked] : {std::tuple{"Machine Gunner", "heavyInfantry", true},
                                        {"ModernHeavy", "heavyInfantry", false},
                                        {"Galley", "navy", false},
                                        {"null", "", false}}) {
    const Unit* unit = findUnit(name);
    EXPECT_EQ(unit ? unit->type : "", type) << name;
    EXPECT_EQ(units.isUnitUnlocked(name), isUnlocked) << name;
  }

  // The room per unit decides, here 3 against 2 and 1. The general has no unit type and is passed
  // over.
  BSONObject march(
      R"({"a":{"unitType":"lightInfantry","unitPhase":1},"b":{"unitType":"cavalry","unitPhase":3},
                       "c":{"unitType":"heavyInfantry","unitPhase":3},"general":{"own":1}})");
  EXPECT_EQ(units.getLargestUnit(march)->name, "Tank");
  EXPECT_EQ(units.getLargestUnit(BSONObject::obj()), nullptr);
}

}  // namespace
