/*
 * Turns a number into the level, stage or rank whose limits it meets, with the limits read from
 * small tables. bandOf reads entries that each hold their own limits, bandBetween reads limits
 * standing side by side in one object, and 0 means that no band fits. The lookups by level pick a
 * value by prefix and number.
 */
#include "core/Band.h"

#include <gtest/gtest.h>

#include "core/ByLevel.h"
#include "datatree/BSONObject.h"

namespace {

TEST(Band, IsFoundByWhereItBegins) {
  // The highest threshold reached wins, whatever the order of the entries: 29 gives 2, and 5000
  // gives 10 though v10 stands first. vNew has no number and must not count, although 9 points
  // would reach it.
  const BSONObject vip(R"({"v10":{"points":900},"v2":{"points":10},"v3":{"points":30},"vNew":{"points":1}})");
  for (auto [points, level] : {std::pair{-1, 0}, {9, 0}, {10, 2}, {29, 2}, {30, 3}, {899, 3}, {5000, 10}})
    EXPECT_EQ(bandOf(vip, "v", "points", points), level) << points;
}

TEST(Band, IsTheFirstOneThatHoldsTheNumberOrElseTheOneBelow) {
  const BSONObject honor(R"({"1":{"min":0,"max":100},"2":{"min":100,"max":199},"3":{"min":300,"max":399},
                             "group1":{"min":0,"max":250},"group2":{"min":251,"max":0},"limit":5})");
  // 100 lies in stages 1 and 2, and the first wins. 9000 is above all stages, so the last one
  // below it holds.
  for (auto [number, stage, group] : {std::tuple{0, 1, 1},
                                      {100, 1, 1},
                                      {101, 2, 1},
                                      {250, 2, 1},  // between two stages
                                      {300, 3, 2},
                                      {9000, 3, 2},
                                      {-5, 0, 0}}) {
    EXPECT_EQ(bandOf(honor, "", "min", number), stage) << number;
    EXPECT_EQ(bandOf(honor, "group", "min", number), group) << number;
  }
}

TEST(Band, CanLieBetweenEndsThatStandSideBySide) {
  const BSONObject ranks(
      R"({"rank1Min":1,"rank1Max":1,"rank2Min":2,"rank2Max":5,"rank3Min":6,"rank3Max":9})");
  // Unlike bandOf, this has no fallback to the band below: 10 is past rank3Max and gives 0.
  for (auto [place, band] : {std::pair{0, 0}, {1, 1}, {2, 2}, {5, 2}, {6, 3}, {9, 3}, {10, 0}})
    EXPECT_EQ(bandBetween(ranks, "rank", place), band) << place;
}

TEST(ByLevel, NobodyIsBelowTheFirstPalaceLevel) {
  const BSONObject table(R"({"th1":5,"th12":7,"lv1":3})");
  // Level 0 reads th1, while byLevel with 0 finds nothing, even though lv1 exists.
  EXPECT_EQ(byPalace(table, 0), 5);
  EXPECT_EQ(byPalace(table, 12), 7);
  EXPECT_FALSE(byLevel(table, "lv", 0));
}

}  // namespace
