/*
 * Checks the rules of strategy upgrades without a user interface: what a step costs, when it ends,
 * how gems end it early and why it is refused. A step begins with research() and is completed by
 * checkResearch(), which pass() calls after moving serverTime by some seconds. The second test
 * works through a table and puts the whole database back before each case.
 */
#include "army/Research.h"

#include "core/GemUsage.h"
#include "core/TimedWork.h"
#include "tests/city/TestCity.h"

namespace {

struct ResearchTest : testing::Test {
  TestCity game{"grown"};
  DataEngine& i = game.i;

  void SetUp() override {  // who signs in finds a step under way; here nothing runs yet
    strategy("WaterFlank")["upgrading"] = false;
    strategy("WaterFlank")["upgradeUntil"] = 0;
  }
  Field strategy(std::string_view name) { return i.d.db["strategies"][name]; }
  void pass(Value seconds) {
    i.d.serverTime += seconds * 1000;
    checkResearch(i);
  }
};

TEST_F(ResearchTest, MakesOneStrategyAfterTheOtherStronger) {
  Value material = i.goods.held(good::material), civilizationRes = i.goods.held(good::civilizationRes);
  ASSERT_FALSE(research(i, "WaterBait"));
  // The price of the step from raw 60 to 70.
  EXPECT_EQ(i.goods.held(good::material), material - 2900);
  EXPECT_EQ(i.goods.held(good::civilizationRes), civilizationRes - 290);
  EXPECT_TRUE(i.sync.marked().refreshKeys.contains("Strategy"));
  // One step at a time: the strategy under way is refused, and so is another.
  for (const char* name : {"WaterBait", "WaterFlank"})
    EXPECT_EQ(research(i, name).reason, Refusal::upgrading) << name;
  // The step is still open after 96 seconds and done after 97.
  pass(96);
  EXPECT_EQ(strategy("WaterBait")["raw"], 60);
  pass(1);
  EXPECT_EQ(strategy("WaterBait")["raw"], 70);
  EXPECT_FALSE(kResearch.isRunning(strategy("WaterBait")));
  pass(1000);
  EXPECT_EQ(strategy("WaterBait")["raw"], 70) << "a step is made once";

  ASSERT_FALSE(research(i, "WaterFlank"));
  ASSERT_TRUE(
      i.gemUsage.gemRequest("finishStrategyUpgrading", "GemRequestStrategy", {{"strategyID", "WaterFlank"}}));
  ASSERT_TRUE(i.gemUsage.doGemUsage());
  // The clock stands still here. The gems have ended the waiting, but the step is counted when
  // checkResearch() runs.
  pass(0);
  EXPECT_EQ(strategy("WaterFlank")["raw"], 50);
}

TEST_F(ResearchTest, ChangesNothingWhenItIsRefused) {
  // Plenty of both, so that a refusal comes from what the case changes and not from an empty
  // purse.
  game.own(good::material, 100'000);
  game.own(good::civilizationRes, 100'000);
  struct Case {
    const char* what;
    const char* name;
    std::function<void(Field db)> change;
    Refusal::Reason reason;
  };
  // A step adds 10, and 500 is the highest. From 490 it just fits, at 500 there is none left, and
  // 495 would lead to 505. The price stands under the raw strength to be reached, so for WaterBait
  // at 60 it is row "70": without the row the answer is gone, with half of it missing.
  const Case cases[] = {
      {"nothing is wrong", "WaterBait", [](Field) {}, Refusal::none},
      {"the last step", "WaterBait", [](Field db) { db["strategies"]["WaterBait"]["raw"] = 490; },
       Refusal::none},
      {"no higher one", "WaterBait", [](Field db) { db["strategies"]["WaterBait"]["raw"] = 500; },
       Refusal::lastLevel},
      {"it would pass the highest", "WaterBait", [](Field db) { db["strategies"]["WaterBait"]["raw"] = 495; },
       Refusal::gone},
      {"no price", "WaterBait", [](Field db) { db["Strategies"].RemoveField("70"); }, Refusal::gone},
      {"half a price", "WaterBait", [](Field db) { db["Strategies"]["70"].RemoveField("upgradeCivRes"); },
       Refusal::missing},
      {"too little material", "WaterBait", [](Field db) { db["playerInfo"]["material"]["curPoints"] = 289; },
       Refusal::missing},
      {"not open yet", "FireStorm", [](Field) {}, Refusal::locked},
      {"unknown", "Retreat", [](Field) {}, Refusal::gone},
  };
  const XSONObject before = i.d.db;
  for (const Case& one : cases) {
    i.d.db = before;
    one.change(i.d.db);
    // Kept after the case's own change, so that the comparison below shows what research() itself
    // did.
    const XSONObject changed = i.d.db;
    EXPECT_EQ(research(i, one.name).reason, one.reason) << one.what;
    // An accepted step does change the data, so the comparison is for refusals.
    if (one.reason != Refusal::none) {
      EXPECT_EQ(i.d.db, changed) << one.what;
    }
  }
}

}  // namespace
