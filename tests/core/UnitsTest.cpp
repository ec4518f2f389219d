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
  EXPECT_EQ(units.updateCurrentPopulation(), 19);
  EXPECT_EQ(game.at("playerInfo.currentPopulation"), 19);
  EXPECT_EQ(units.calcMilitaryPower(), 24 * 1500);  // 24 squads of 41 fit in

  game.platform.log.clear();
  EXPECT_EQ(units.getUnitPopulationByTypePhase("navy", 0), 0);
  EXPECT_EQ(game.platform.log.errors(), 0);
  EXPECT_EQ(units.getUnitPopulationByTypePhase("longRange", 3), 0);
  EXPECT_EQ(units.getUnitPopulationByTypePhase("broArmy", 1), 0);
  EXPECT_EQ(game.platform.log.errors(), 2);

  for (std::string_view type : kUnitTypes) game.i.d.db["units"][type]["unitPhase"] = 0;
  EXPECT_EQ(units.calcMilitaryPower(), 0);
}

}  // namespace
