/*
 * Checks the rules that turn a player's tables into numbers: how much of his money still counts,
 * whether he is rich, what share can be robbed and what honour earns. The fixture's tree is shared
 * with the control under test, so a test changes a table and the next call already follows it, and
 * what the control counts can be read back from the tree. The player's palace has level 7, which
 * selects the th7 entries.
 */
#include "storage/GameControl.h"

#include <gtest/gtest.h>

namespace {

struct GameControlTest : testing::Test {
  XSONObject db{R"({
    "playerInfo": {"money": {"curPoints": 50, "maxPoints": 100}, "material": {"curPoints": 10, "maxPoints": 100}},
    "buildings": {"palaceLv": 7},
    "gameSettings": {
      "resControl": {"resetUntil": 1700000000000, "moneyReduction": 40, "moneyGot": 0, "th7": 1000},
      "resRobPercent": {"th7": 30}, "civRobPercent": {"th7": 10},
      "thReduce": {"0": 100, "1": 80, "2": 60, "3": 40, "4": 5},
      "honorControl": {"1": {"min": 10, "max": 20, "reward": 1, "limit": 100},
                       "2": {"min": 15, "max": 30, "reward": 2, "limit": 200},
                       "19": {"min": 50, "max": 0, "reward": 19, "limit": 1900}}}})"};
  GameControl control{db};
};

TEST_F(GameControlTest, MoneyCountsLessBeyondTheAllowanceOfADay) {
  // The allowance at level 7 is 1000, and the factor falls in a straight line beyond it: 1500 is
  // 500 too many, which gives 1 - 500/1000 = 0.5. It goes on below zero.
  const struct {
    Value got;
    float reduction;
  } cases[] = {{1000, 1}, {1500, 0.5f}, {2000, 0}, {2500, -0.5f}};
  Value before = 0;
  for (const auto& [got, reduction] : cases) {
    // The cases hold totals but increaseMoney takes the increase, so the steps are 1000, 500, 500
    // and 500.
    control.increaseMoney(got - std::exchange(before, got));
    EXPECT_EQ(control.getMoneyReduction(), reduction) << got;
  }
  // One millisecond early changes nothing. At the exact time the count starts again at 0 and the
  // next reset moves on by 86,400,000 milliseconds, one day.
  control.checkReset(1'699'999'999'999);
  EXPECT_EQ(control.getMoneyReduction(), -0.5f);
  control.checkReset(1'700'000'000'000);
  EXPECT_EQ(control.getMoneyReduction(), 1);
  EXPECT_EQ(db["gameSettings"]["resControl"]["moneyGot"], 0);
  EXPECT_EQ(db["gameSettings"]["resControl"]["resetUntil"], 1'700'086'400'000);

  db["buildings"]["palaceLv"] = 8;  // no allowance is set
  control.increaseMoney(5000);
  EXPECT_EQ(control.getMoneyReduction(), 1);
}

TEST_F(GameControlTest, HalfOfMoneyOrMaterialMakesAHighResourcePlayer) {
  // Either resource is enough by itself, and exactly half counts. A maximum of 0 makes nobody
  // rich, though 5 is more than half of it.
  const struct {
    int money, material, most;
    bool high;
  } cases[] = {{50, 10, 100, true}, {49, 10, 100, false}, {0, 50, 100, true}, {5, 5, 0, false}};
  for (const auto& [money, material, most, high] : cases) {
    for (const char* resource : {"money", "material"}) db["playerInfo"][resource]["maxPoints"] = most;
    db["playerInfo"]["money"]["curPoints"] = money;
    db["playerInfo"]["material"]["curPoints"] = material;
    EXPECT_EQ(control.isHighResourcePlayer(), high) << money << " " << material;
  }
}

TEST_F(GameControlTest, WeakerOpponentsAreRobbedOfLess) {
  // The base of 30 is scaled by thReduce for the levels that the opponent is below 7: level 5 is
  // two below, so 60% of 30 gives 18. Level 1 is six below and uses the last entry, 5%, as level 3
  // does; higher levels keep the full 30.
  const std::map<int, float> expected{{9, 30}, {7, 30}, {6, 24}, {5, 18}, {4, 12}, {3, 1.5f}, {1, 1.5f}};
  for (auto [level, percent] : expected) {
    EXPECT_FLOAT_EQ(control.getResRobPercent(level), percent) << level;
    EXPECT_FLOAT_EQ(control.getCivRobPercent(level), percent / 3) << level;
  }
}

TEST_F(GameControlTest, TheFirstBracketThatFitsTellsWhatHonourEarns) {
  // 20 lies in the first two brackets and the first one wins. 31 to 49 lie in none and earn 0. The
  // last bracket has a max of 0, which sets no upper end.
  const std::map<int, int> expected{{9, 0},  {10, 1}, {20, 1},  {21, 2},
                                    {31, 0}, {49, 0}, {50, 19}, {99'999'999, 19}};
  for (auto [honor, reward] : expected) {
    EXPECT_EQ(control.getHonorRewards(honor), reward) << honor;
    EXPECT_EQ(control.getHonorLimit(honor), reward * 100) << honor;
  }
}

}  // namespace
