/*
 * Checks how VIP points turn into a level, into progress towards the next one, into perks and into
 * free bets. Points are either written straight into the tree or added through goods, which also
 * shows toasts and signals a new level. Free bets depend on the level, on the time handed in and
 * on points gained since.
 */
#include "core/VIP.h"

#include "core/Goods.h"
#include "tests/core/RulesGame.h"

namespace {

struct VIPTest : testing::Test {
  RulesGame game{R"({
    "playerInfo": {"vip": {"currentPoints": 0, "vipBetLeft": 0, "vipNextRefresh": 0}},
    "gameSettings": {"vip": {"v1": {"points": 1}, "v2": {"points": 10}, "v3": {"points": 30},
                             "v4": {"points": 60, "vipBet": 2}, "v5": {"points": 100, "vipBet": 3},
                             "v6": {"points": 160}, "v7": {"points": 250}, "v8": {"points": 400},
                             "v9": {"points": 600}, "v10": {"points": 900, "chatColor": true}}}})"};
  DataEngine& i = game.i;
  Field vip() { return i.d.db["playerInfo"]["vip"]; }
};

TEST_F(VIPTest, PointsMakeALevelAndTheWayToTheNext) {
  // Progress is measured between two thresholds: 80 points lie halfway from 60 to 100, and 9
  // points are 8 of the 9 steps from 1 to 10. No points still mean level 1 with progress 0, and
  // the last level reads as full however many points follow.
  const struct {
    Value points;
    int level;
    float process;
    Value toFive;
  } cases[] = {{0, 1, 0, 100}, {9, 1, 8 / 9.f, 91},      {10, 2, 0, 90},  {80, 4, 0.5, 20},
               {100, 5, 0, 0}, {899, 9, 299 / 300.f, 0}, {900, 10, 1, 0}, {5000, 10, 1, 0}};
  for (const auto& [points, level, process, toFive] : cases) {
    SCOPED_TRACE(points);
    vip()["currentPoints"] = points;
    EXPECT_EQ(getVIPLevel(i.d.db), level);
    EXPECT_FLOAT_EQ(getVIPProcess(i.d.db), process);
    EXPECT_EQ(getVIPPointsToLevel(i.d.db, 5), toFive);
    EXPECT_EQ(getVIPPerk(i.d.db, vipPerk::chatColor).b(), level == 10);
  }
  // There is no level 11 in the settings, so nothing is missing to it.
  EXPECT_EQ(getVIPPointsToLevel(i.d.db, 11), 0);
}

TEST_F(VIPTest, ANewLevelIsTold) {
  std::vector<int> risen;
  i.goods.vipLevelRisen.connect([&](int level) { risen.push_back(level); });
  // The sums are 9, 10, 29 and 60. The last step jumps over level 3 and is told once, with the
  // level reached.
  for (int points : {9, 1, 19, 31}) i.goods.incVIPPoints(points);
  EXPECT_EQ(risen, (std::vector{2, 4}));
  EXPECT_EQ(game.toasts(),
            "VIP points +9\nVIP points +1\nYou have reached VIP level 2!\n"
            "VIP points +19\nVIP points +31\nYou have reached VIP level 4!\n");
}

TEST_F(VIPTest, FreeBetsComeBackEachDayAndWithManyPoints) {
  Value now = RulesGame::now;
  auto use = [&] { return useVIPBet(i.d.db, now); };
  EXPECT_FALSE(use());  // nothing at level 1
  i.goods.incVIPPoints(60);
  EXPECT_EQ(getVIPBetLeft(i.d.db, now), 2);
  // The operands run from left to right: two bets are used up and the third is refused.
  EXPECT_TRUE(use() && use() && !use());

  const Value tomorrow = vip()["vipNextRefresh"].GetNumber();
  // Bets come back at a fixed hour, here 23 hours ahead, and not a full day after the last use.
  EXPECT_EQ(tomorrow, now + 23 * 3'600'000);
  EXPECT_EQ(getVIPBetLeft(i.d.db, tomorrow - 1), 0);
  EXPECT_EQ(getVIPBetLeft(i.d.db, tomorrow), 2);

  // A gain of 3 points brings no bet back; the gain of 4 after it does.
  i.goods.incVIPPoints(3);
  EXPECT_FALSE(use());
  i.goods.incVIPPoints(4);
  EXPECT_TRUE(use());
  // That makes 100 points and level 5, whose three bets are there at once, on the same day.
  i.goods.incVIPPoints(33);
  EXPECT_EQ(getVIPBetLeft(i.d.db, now), 3);
}

}  // namespace
