/*
 * Casts spells as the player "grown" with 350 gems and checks how long they work, what they cost
 * and why they are refused. The tests move serverTime themselves, and pass() then runs
 * checkSpells, which clears a spell that has run out.
 */
#include "army/Magic.h"

#include "core/Spells.h"
#include "tests/city/TestCity.h"

namespace {

struct MagicTest : testing::Test {
  TestCity game{"grown"};
  DataEngine& i = game.i;
  static constexpr Value hour = 3'600'000;

  void SetUp() override { game.own(good::gem, 350); }
  void pass(Value hours) {
    i.d.serverTime += hours * hour;
    checkSpells(i);
  }
  // No hour reaches 25, so 0 to 25 is day at any time and 25 to 25 at none, whatever serverTime
  // says.
  void setDay(bool isDay) {
    i.d.db["playerInfo"]["location"] = DataTree::obj();
    Field location = i.d.db["playerInfo"]["location"];
    location["allowLocation"] = true;
    location["sunRise"] = isDay ? 0 : 25;
    location["sunSet"] = 25;
  }
};

TEST_F(MagicTest, ASpellWorksForFourHoursAndLongerWithEachCast) {
  auto works = [&] { return isSpellActive(i.d.db, "WarofGod", i.d.serverTime); };
  ASSERT_FALSE(castSpell(i, "scroll8"));
  EXPECT_TRUE(works());
  EXPECT_EQ(getMagicCountdown(i, "scroll8"), 4 * hour);
  EXPECT_TRUE(i.sync.marked().refreshKeys.contains("Buff"));
  ASSERT_FALSE(castSpell(i, "scroll8"));
  EXPECT_EQ(getMagicCountdown(i, "scroll8"), 8 * hour);
  // Two casts at 100 each: 350 - 200 = 150. The third, below, leaves 50.
  EXPECT_EQ(i.goods.held(good::gem), 150);
  // One hour more than the eight that were left.
  pass(9);
  EXPECT_FALSE(works());
  EXPECT_EQ(i.d.db["buff"]["WarofGod"]["valid"], 0);
  ASSERT_FALSE(castSpell(i, "scroll8"));
  EXPECT_EQ(getMagicCountdown(i, "scroll8"), 4 * hour) << "counts from now, not from an end long past";
  EXPECT_EQ(castSpell(i, "scroll4").reason, Refusal::missing) << "50 gems are left";
  EXPECT_EQ(getMagicCountdown(i, "scroll4"), 0);
}

TEST_F(MagicTest, WhatCantBeCastCostsNothing) {
  for (bool isDay : {true, false}) {
    setDay(isDay);
    // Ends the spell of the round before, so that each round starts with nothing running.
    i.d.db["playerInfo"]["timeSand"]["doubleUntil"] = 0;
    EXPECT_EQ(castSpell(i, isDay ? "scroll1" : "scroll2").reason, Refusal::locked);
    EXPECT_EQ(getMagicCountdown(i, "scroll1"), 0);
    EXPECT_FALSE(castSpell(i, isDay ? "scroll2" : "scroll1"));
    // Both scrolls share one countdown: by day scroll2 was cast, yet scroll1 tells its four hours.
    EXPECT_EQ(getMagicCountdown(i, "scroll1"), 4 * hour);
  }
  for (const char* other : {"scroll3", "scroll18", ""}) EXPECT_EQ(castSpell(i, other).reason, Refusal::gone);
  EXPECT_EQ(i.goods.held(good::gem), 150);
}

}  // namespace
