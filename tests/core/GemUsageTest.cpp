// What things cost in gems, and what happens when somebody pays.
#include "core/GemUsage.h"

#include "core/Cost.h"
#include "core/GemPrices.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

TEST(GemPrices, FollowTheSettings) {
  RulesGame game(R"({"gameSettings":{
    "constControl":{"GEM_TIME_EXPONENT":50,"GEM_TIME__TIMES":200,
                    "SHOP_RES_TIMESAND_EXPONENT":100,"SHOP_RES_TIMESAND_TIMES":50},
    "itemControl":{"ShadowCard":{"gemPriceMax":80},"allAtk1Day":{"gemPrice":55},"allHealth1Day":{"gemPrice":1}},
    "itemControlV2":{"DoubleLoot":{"normalPrice":100,"gemPrice":50,"palaceRatio":10}}},
    "buildings":{"palaceLv":20,"barrackLv":5}})");
  DataEngine& i = game.i;
  constexpr Value kMost = std::numeric_limits<Value>::max();
  // The time is cut to whole seconds before the power is taken. 3,600,000 ms are 3600 s, the
  // exponent 50 makes that a square root of 60, and 200 percent of it is 120 gems. 999 ms count as
  // 0 s, and the price still doesn't fall below 1, not even for a time that has already run out.
  for (auto [time, gems] : {std::pair<Value, Value>{3'600'000, 120},
                            {24'000, 10},
                            {999, 1},
                            {0, 1},
                            {-5000, 1},
                            {kMost, 192'076'777}})
    EXPECT_EQ(calcTimeToGem(i, time), gems) << time;
  // With an exponent of 100 the count stays as it is, and 50 percent of it is charged. Halves go
  // to the even neighbour: 5 gives 2.5 and so 2, while 7 gives 3.5 and so 4. The largest count
  // stops at the top of a signed 32-bit number instead of overflowing.
  for (auto [count, gems] : {std::pair<Value, Value>{5, 2}, {7, 4}, {0, 1}, {kMost, 2'147'483'647}})
    EXPECT_EQ(calcResourceToGem(i, count, good::timeSand), gems) << count;
  EXPECT_EQ(calcResourceToGem(i, 900, good::money), 1) << "the settings don't price it";

  EXPECT_EQ(getPlayerItemPrice(i, "shadowCard"), 80);
  // Boosts cost half of their gemPrice, so 55 gives 27.5 and then 28.
  EXPECT_EQ(getPlayerItemPrice(i, "allAtk1Day"), 28);
  EXPECT_EQ(getPlayerItemPrice(i, "allHealth1Day"), 1) << "half a gem is not nothing";
  EXPECT_EQ(getPlayerItemPrice(i, "allAtk9Day"), Cost::unknown);
  // At palace level 20 a palaceRatio of 10 doubles both prices, from 100 to 200 and from 50 to
  // 100.
  EXPECT_EQ(getPlayerItemV2OrigionalPrice(i, "DoubleLoot"), 200);
  EXPECT_EQ(getPlayerItemV2SalePrice(i, "DoubleLoot"), 100);
  EXPECT_EQ(getPlayerItemV2SalePrice(i, "TripleLoot"), Cost::unknown);
}

struct Purchases : testing::Test {
  // A building and a civilisation have 20 minutes left, and 100 gems are there.
  Purchases() : game(player().Print()) {}

  // Static because the constructor calls it to build the first member, at a time when neither game
  // nor i can be used yet.
  static BSONObject player() {
    BSONObject player = serverPlayer();
    Value until = RulesGame::now + 20 * kMinute;
    player["buildings"]["2"].Merge(BSONObject{{"upgrading", true}, {"upgradeUntil", until}});
    player["civilizations"]["civilization2"] = BSONObject{{"upgrading", true}, {"upgradeUntil", until}};
    player["playerInfo"]["gem"] = 100;
    return player;
  }

  // The order matters: i refers into game and gems into i, so each has to be declared after the
  // one it comes from.
  RulesGame game;
  DataEngine& i = game.i;
  GemUsage& gems = i.gemUsage;

  struct Row {
    std::string mode;
    BSONObject fields;
    Value price;
    std::string changed;    // a place in the player's data,
    Value after;            // and what is there then
    std::string ends = {};  // a place where 0 means that there is nothing left to buy
    std::string events;
  };
  const std::vector<Row> rows{
      {"finishBuilding",
       {{"buildingID", "2"}},
       10,
       "buildings.2.upgradeUntil",
       100,
       "buildings.2.upgrading",
       "gemFinishBuilding 0 10\ngemFinishBuilding 0 1\n"},
      {"finishCivilizationUpgrading",
       {{"civilizationID", "2"}},
       10,
       "civilizations.civilization2.upgradeUntil",
       100,
       "civilizations.civilization2.upgrading",
       "gemFinishCivilizationUpgrading 0 10\ngemFinishCivilizationUpgrading 0 1\n"},
      {"refillResource",
       {{"resType", "material"}, {"resCount", 2500}},
       10,
       "playerInfo.material.curPoints",
       7500,
       "",
       "incMaterial Plus 2500\ngemRefillResourcematerial 0 10\n"},
  };
};

TEST_F(Purchases, TakeThePriceThatWasShown) {
  for (const Row& row : rows) {
    SCOPED_TRACE(row.mode);
    // With exactly 10 gems a purchase goes through and leaves 0. With 9 it is refused, and both
    // the 9 gems and the thing to be bought stay as they were.
    for (Value have : {row.price, row.price - 1}) {
      BSONObject before = i.d.db;
      game.events();
      i.d.db["playerInfo"]["gem"] = have;
      ASSERT_TRUE(gems.gemRequest(row.mode, "RefillConfirm", row.fields));
      // The request fixes the price here. The confirmation has to use this stored number rather
      // than work out a new one from the time that is left by then.
      EXPECT_EQ(gems.gemUsageInfo["price"], row.price);
      i.d.serverTime += 5 * kMinute;  // it would be cheaper now
      bool enough = have == row.price;
      EXPECT_EQ(gems.doGemUsage(), enough);
      EXPECT_EQ(game.at("playerInfo.gem"), enough ? 0 : have);
      if (enough) {
        EXPECT_EQ(game.at(row.changed), row.after);
        EXPECT_EQ(game.events(), row.events);
      } else {
        EXPECT_EQ(game.at(row.changed), fieldAt(FieldView(before), row.changed));
      }
      EXPECT_FALSE(gems.doGemUsage()) << "one answer pays once";
      // Data and clock both go back, so that the next round again finds 20 minutes left. With only
      // 15 left the expected price of 10 would no longer hold.
      i.d.db = XSONObject(before.Print());
      i.d.serverTime -= 5 * kMinute;
    }
  }
}

TEST_F(Purchases, AreFreeWhenThereIsNothingToBuyAnyMore) {
  for (const Row& row : rows) {
    if (row.ends.empty()) continue;
    SCOPED_TRACE(row.mode);
    ASSERT_TRUE(gems.gemRequest(row.mode, "RefillConfirm", row.fields));
    // The upgrade ends between question and answer. The late yes must then neither take gems nor
    // touch any other data.
    putAt(i.d.db, row.ends, false);
    BSONObject before = i.d.db;
    EXPECT_FALSE(gems.doGemUsage());
    EXPECT_FALSE(gems.gemRequest(row.mode, "RefillConfirm", row.fields));
    EXPECT_FALSE(gems.gemUsageInfo) << "nothing that a later yes could confirm";
    EXPECT_EQ(i.d.db, before);
  }
  EXPECT_FALSE(gems.gemRequest("refillResource", "RefillConfirm", {{"resType", "gem"}, {"resCount", 50}}));
  EXPECT_FALSE(gems.gemRequest("finishEverything", "RefillConfirm"));
}

TEST_F(Purchases, EachHaveAKeyOfTheirOwn) {
  // The server's clock stands still between the two purchases, so a key made of the time alone
  // would be the same twice and leave one entry instead of two.
  for (int n = 0; n < 2; ++n) {
    ASSERT_TRUE(
        gems.gemRequest("refillResource", "RefillConfirm", {{"resType", "money"}, {"resCount", 100}}));
    EXPECT_TRUE(gems.doGemUsage());
  }
  i.sync.storeSyncKeys();
  EXPECT_EQ(game.at("playerInfo.syncKeys").Count(), 2);
}

}  // namespace
