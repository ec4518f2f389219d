/*
 * Turns the points earned in a city into goods, each at its own ratio per hundred points, with
 * limits that depend on the palace level.
 */
#include "core/CityRewards.h"

#include <gtest/gtest.h>

#include "datatree/BSONObject.h"

namespace {

std::string print(const std::vector<Lot>& lots) {
  std::string text;
  for (const Lot& lot : lots) text += std::string(lot.good->name) + ' ' + std::to_string(lot.amount) + ' ';
  return text;
}

TEST(CityRewardsTest, PointsPayUpToWhatThePalaceAllows) {
  const BSONObject settings(R"({"moneyValueRatio":5000,"materialValueRatio":5000,"tsValueRatio":150,
      "civResValueRatio":200,"th1MaxValue":10000,"th1MaxTS":500,"th1BoxValue":3000,"th2MaxValue":15000,
      "th2MaxTS":1000,"th2BoxValue":4500})");
  // Without points the goods are still listed, with 0 of each, and there is no chest either.
  EXPECT_EQ(print(cityRankRewards(settings, 0, 1)),
            "money 0 material 0 timeSand 0 civilizationRes 0 chest 0 ");
  EXPECT_EQ(print(cityRankRewards(settings, 3, 0)),
            "money 150 material 150 timeSand 4 civilizationRes 6 chest 1 ")
      << "4.5 rounds to the even neighbour, and no palace counts as the first";
  // 50,000 money is cut to 10,000 and 1,500 time sand to 500, but civilizationRes has no limit.
  // The chests fit the money paid: 10,000 holds 3,000 three times.
  EXPECT_EQ(print(cityRankRewards(settings, 1000, 1)),
            "money 10000 material 10000 timeSand 500 civilizationRes 2000 chest 3 ");
  EXPECT_EQ(print(cityRankRewards(settings, 200, 2)),
            "money 10000 material 10000 timeSand 300 civilizationRes 400 chest 2 ");
  // Goods without a ratio are left out, but one chest remains.
  EXPECT_EQ(print(cityRankRewards(BSONObject::obj(), 1000, 1)), "chest 1 ");
}

}  // namespace
