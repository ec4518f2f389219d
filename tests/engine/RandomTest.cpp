/*
 * Checks the generator against fixed numbers, then its ranges by large samples, and the form of
 * new identifiers. Seeds are given wherever counts are compared, so those results are the same on
 * each run.
 */
#include "engine/Random.h"

#include <gtest/gtest.h>

#include <regex>

namespace {

constexpr int64_t kLeast = std::numeric_limits<int64_t>::min(), kMost = std::numeric_limits<int64_t>::max();

TEST(Random, GivesTheSameNumbersEverywhere) {
  Random random(1234567);
  for (uint64_t expected : {6457827717110365317u, 3203168211198807973u, 9817491932198370423u}) {
    // Over the whole range the result is the raw number shifted by kLeast. Subtracting that
    // without a sign gives it back and cannot overflow.
    EXPECT_EQ(static_cast<uint64_t>(random.between(kLeast, kMost)) - static_cast<uint64_t>(kLeast), expected);
  }
  Random copy = random;
  EXPECT_EQ(copy.fraction(), random.fraction());
  // Without a seed, two generators must differ.
  EXPECT_NE(Random().fraction(), Random().fraction());
}

TEST(Random, StaysInItsRangeAndReachesAllOfIt) {
  Random random(5);
  std::map<int64_t, int> seen;
  for (int i = 0; i < 60000; ++i) ++seen[random.between(-3, 3)];
  // The upper end is left out: -3 to 2 are six numbers, each expected 60000 / 6 = 10000 times.
  ASSERT_EQ(seen.size(), 6u);
  EXPECT_EQ(seen.begin()->first, -3);
  for (auto [number, times] : seen) EXPECT_NEAR(times, 10000, 500) << number;

  double least = 1, most = 0, sum = 0;
  for (int i = 0; i < 60000; ++i) {
    double x = random.fraction();
    least = std::min(least, x);
    most = std::max(most, x);
    sum += x;
  }
  EXPECT_GE(least, 0);
  EXPECT_LT(most, 1);
  EXPECT_NEAR(sum / 60000, 0.5, 0.01);
  for (int i = 0; i < 1000; ++i) {
    double x = random.within(0.9, 3);
    EXPECT_TRUE(x >= 0.9 && x <= 3) << x;
  }

  EXPECT_EQ(random.below(1), 0);
  // An empty or negative range gives 0 instead of an error.
  EXPECT_EQ(random.below(0), 0);
  EXPECT_EQ(random.below(-4), 0);
  EXPECT_EQ(random.between(7, 7), 7);
  EXPECT_EQ(random.within(0.1, 0.1), 0.1);
}

TEST(Random, MakesNewIdentifiers) {
  std::set<std::string> all;
  // The fixed 4 and the digit from 8 to b mark a random identifier.
  std::regex form("[0-9a-f]{8}-[0-9a-f]{4}-4[0-9a-f]{3}-[89ab][0-9a-f]{3}-[0-9a-f]{12}");
  for (int i = 0; i < 200; ++i) all.insert(newGuid());
  EXPECT_EQ(all.size(), 200u);
  for (const auto& guid : all) EXPECT_TRUE(std::regex_match(guid, form)) << guid;
}

}  // namespace
