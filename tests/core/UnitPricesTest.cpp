/*
 * Pins down the price of a unit, the training time that goes with it, and how both are written
 * into a tree of units. The tables hold the edges where rounding changes its step.
 */
#include "core/UnitPrices.h"

#include <gtest/gtest.h>

#include "datatree/BSONObject.h"

namespace {

TEST(UnitPrices, FollowFromAttackAndHealthInRoundSteps) {
  // Prices are cut down, to tens below 1000 and to hundreds from there on: 999 gives 990 and 1099
  // gives 1000. Health counts for much less than attack, as 1380 of it lifts an attack of 60 only
  // to 560.
  for (auto [atk, health, price] : std::initializer_list<std::array<Value, 3>>{{100, 0, 100},
                                                                               {101, 0, 100},
                                                                               {999, 0, 990},
                                                                               {1000, 0, 1000},
                                                                               {1099, 0, 1000},
                                                                               {1100, 0, 1100},
                                                                               {60, 1380, 560},
                                                                               {1234, 5678, 3200},
                                                                               {100, 2, 100}})
    EXPECT_EQ(calculatePrice(atk, health), price) << atk << ' ' << health;
  // The time grows more slowly than the price: ten times 1000 takes 385, not 1070.
  for (auto [price, timeSand] : {std::pair{0, 0}, {1, 2}, {100, 30}, {1000, 107}, {10'000, 385}})
    EXPECT_EQ(calcTrainTime(price), timeSand) << price;

  BSONObject brotherhood(R"({"units":{"navy":{"atk":60,"health":1380},"broArmy":{"atk":5}}})");
  // Training time is worked out from a price, so prices are written first. An entry without
  // health, like broArmy, gets neither member.
  updateUnitPrice(brotherhood);
  updateUnitTrainTime(brotherhood);
  EXPECT_EQ(brotherhood.Print(), R"({"units":{"navy":{"atk":60,"health":1380,"price":560,"trainTime":78},)"
                                 R"("broArmy":{"atk":5}}})");
}

}  // namespace
