/*
 * Checks the arithmetic on whole numbers that the trees rely on: rounding, casting, sums, products
 * and quotients. Results that do not fit stop at the nearer end of the range instead of wrapping,
 * and NaN or a division by zero gives 0.
 */
#include "datatree/Value.h"

#include <gtest/gtest.h>

namespace {

constexpr Value kMin = std::numeric_limits<Value>::min();
constexpr Value kMax = std::numeric_limits<Value>::max();
constexpr double kNan = std::numeric_limits<double>::quiet_NaN();
constexpr double kInfinity = std::numeric_limits<double>::infinity();

TEST(Value, RoundsEveryNumber) {
  // Halves go to the even neighbour, so 2.5 and -2.5 give 2 and -2 while 3.5 gives 4. 0x1p63 is
  // one more than kMax, and casting such a double directly would be undefined.
  struct {
    double number;
    Value rounded, floor, truncated;
  } cases[] = {
      {2.5, 2, 2, 2},
      {3.5, 4, 3, 3},
      {-2.5, -2, -3, -2},
      {-0.1, 0, -1, 0},
      {kNan, 0, 0, 0},
      {1e300, kMax, kMax, kMax},
      {-kInfinity, kMin, kMin, kMin},
      {0x1p63, kMax, kMax, kMax},
      {-0x1p63, kMin, kMin, kMin},
      {0x1p62, Value{1} << 62, Value{1} << 62, Value{1} << 62},
  };
  for (const auto& [number, rounded, floor, truncated] : cases) {
    EXPECT_EQ(roundEven(number), rounded) << number;
    EXPECT_EQ(floorWhole(number), floor) << number;
    EXPECT_EQ(truncWhole(number), truncated) << number;
  }
}

TEST(Value, CastsStopAtTheEndsOfTheRange) {
  EXPECT_EQ(toInt(Value{5'000'000'000}), std::numeric_limits<int>::max());
  EXPECT_EQ(toInt(kMin), std::numeric_limits<int>::min());
  EXPECT_EQ(toInt(2147483647.5), std::numeric_limits<int>::max());
  EXPECT_EQ(toInt(-7.9f), -7);
  // A plain cast would turn the largest unsigned number into -1, and the -1 below into the largest
  // unsigned one.
  EXPECT_EQ(whole<Value>(~std::uint64_t{0}), kMax);
  EXPECT_EQ(whole<unsigned>(-1), 0u);
}

TEST(Value, SumsProductsAndQuotientsNeverWrap) {
  EXPECT_EQ(safeAdd(kMax, 1), kMax);
  EXPECT_EQ(safeAdd(kMin, -1), kMin);
  // The ends are of unequal size, so their sum is -1 and needs no stop.
  EXPECT_EQ(safeAdd(kMax, kMin), -1);
  EXPECT_EQ(safeMultiply(3'000'000'000, 4'000'000'000), kMax);
  EXPECT_EQ(safeMultiply(3'000'000'000, -4'000'000'000), kMin);
  // The positive counterpart of kMin is one more than kMax, so this product does not fit, nor does
  // the quotient further down.
  EXPECT_EQ(safeMultiply(kMin, -1), kMax);
  EXPECT_EQ(safeMultiply(-3, 4), -12);
  EXPECT_EQ(safeDivide(7, 0), 0);
  // Cut towards zero, not down to -4.
  EXPECT_EQ(safeDivide(-7, 2), -3);
  EXPECT_EQ(safeDivide(kMin, -1), kMax);
  EXPECT_EQ(safeDivide(7.0, 0), 0);
  EXPECT_EQ(safeDivide(7, 2.0), 3.5);
}

TEST(Value, FractionsLieBetween0And1) {
  EXPECT_EQ(clamp01(0.25), 0.25);
  EXPECT_EQ(clamp01(-0.1f), 0);
  EXPECT_EQ(clamp01(kInfinity), 1);
  EXPECT_EQ(clamp01(kNan), 0);
}

}  // namespace
