/*
 * Checks that a Period whose end has come reads as fresh without being changed, and that enter is
 * what writes the new one.
 */
#include "core/Period.h"

#include <gtest/gtest.h>

namespace {

TEST(Period, BeginsAnewWithTheFirstEntryAfterItsEnd) {
  constexpr Period kDay{.until = "nextReset", .fresh = R"({"used":0,"s1Rewarded":false})"};
  BSONObject record(R"({"used":30,"s1Rewarded":true,"max":7,"nextReset":1000})");

  EXPECT_EQ(kDay.read(record, 999)["used"], 30);
  EXPECT_EQ(kDay.enter(record, 999)["used"], 30);

  BSONObject before = record;
  EXPECT_EQ(kDay.read(record, 1000)["used"], 0);
  EXPECT_FALSE(kDay.read(record, 1000)["s1Rewarded"].b());
  EXPECT_EQ(record, before) << "looking begins nothing";

  // The first entry begins anew at 5000 and ends 23 hours later, 5000 + 82800000 = 82805000; the
  // second falls within it and adds up to 20. "max" is not among the fresh values and stays.
  kDay.enter(record, 5000)["used"].IncNumber(10);
  kDay.enter(record, 6000)["used"].IncNumber(10);
  EXPECT_EQ(record, BSONObject(R"({"used":20,"s1Rewarded":false,"max":7,"nextReset":82805000})"));
}

TEST(Period, ThatNeverWasIsOver) {
  constexpr Period kWeek{.until = "end", .fresh = R"({"count":3})", .length = 50};
  BSONObject player(R"({"task":{}})");
  // Without an end in the record, read gives nothing, while enter fills in the fresh values and
  // sets the end to 1 + 50 = 51.
  EXPECT_FALSE(kWeek.read(player["task"], 1));
  EXPECT_EQ(kWeek.enter(player["task"], 1)["count"], 3);
  EXPECT_EQ(player["task"]["end"], 51);
}

}  // namespace
