/*
 * Draws king items and opens chests for a small player, then compares what comes out with the
 * settings. Loot only reads the player's data and proposes rewards. The counters that reduce later
 * draws grow when Goods grants something, which the last test follows. As the results are random,
 * the tests use a fixed seed and either collect what turns up or compare averages and shares
 * within a margin.
 */
#include "core/Goods.h"
#include "core/KingRecord.h"
#include "core/Loot.h"
#include "core/Path.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

// Two materials each, and limits that are soon reached.
constexpr const char* kPlayer = R"({
  "gameSettings": {
    "pvpControl": {"kingshipUnlockPalaceLv": 5},
    "policyConfig": {"itemArray": ["wood", "spices"], "dailyLootControl": {"th5": 100}, "PearlDailyLootControl": {"th5": 3, "v1": 1}},
    "equipmentConfig": {"itemArray": ["iron"], "dailyLootControl": {"th5": 100}, "ObsidianDailyLootControl": {"th5": 3, "v1": 1}},
    "sceptreDailyControl": {"th5": {"Green": 9}, "v1": {"Green": 1}}, "sceptreTotalMax": {"Green": 1000},
    "kingLootConfig": {
      "star1": {"minValue": 0, "maxValue": 1, "White": 1},
      "star2": {"minValue": 1000, "maxValue": 1001, "White": 60, "Green": 25, "Blue": 10, "Purple": 4, "Orange": 1,
                "minPearl": 20, "maxPearl": 21, "minObsidian": 20, "maxObsidian": 21,
                "minSceptre": 10, "maxSceptre": 11, "sceptreQuality": ["Green"]}}},
  "buildings": {"palaceLv": 5, "barrackLv": 1},
  "Units": {"Swordsman": {"unitType": "heavyInfantry", "unitPhase": 1}}, "units": {"heavyInfantry": {"unitPhase": 1}},
  "Scrolls": {"scroll18": {"scrollName": "a", "unlockUnit": "Swordsman"}}, "scrolls": {"scroll18": {}},
  "playerInfo": {"king": {"policy": {}, "equipment": {}}}})";

struct KingLootTest : testing::Test {
  BSONObject player{kPlayer};
  Random random{3};

  // Each draw makes a new Loot from the current player, so changed counters take effect, while the
  // shared random numbers run on and the draws differ.
  BSONObject draw(int stars, Value time = 0) {
    return Loot(player, time, random).getKingAdvantageItem(stars);
  }

  // What comes on average of a good in a draw, one of a quality being worth five of the one below.
  double average(const Good& good, Value time) {
    constexpr int kDraws = 500;
    double worth = 0;
    for (int n = 0; n < kDraws; ++n) {
      for (FieldView reward : draw(2, time)) {
        if (reward["type"] != good.name) continue;
        // Goods counted by worth are weighted by quality: two Blue ones, of quality 3, make 2 * 25
        // = 50 whites. Pearls, obsidian and scepters count by the piece, as quality 1 gives the
        // factor 1.
        int quality = good.countsWorth ? getQuality({&good, reward["slotQuality"].str()}) : 1;
        worth += static_cast<double>(reward["slotCount"].GetNumber()) * std::pow(5, quality - 1);
      }
    }
    return worth / kDraws;
  }
};

TEST_F(KingLootTest, TenRewardsShareTheValueOutAmongTheQualities) {
  // Worth nothing, there are still five white ones of each kind.
  BSONObject least = draw(1);
  ASSERT_EQ(least.Count(), 10);
  for (FieldView reward : least)
    EXPECT_EQ(reward["slotQuality"].str() + reward["slotCount"].Print(), "White1");

  std::set<std::string> ids, qualities;
  for (int n = 0; n < 100; ++n) {
    BSONObject drawn = draw(2);
    ASSERT_EQ(drawn.Count(), 10);
    for (FieldView reward : drawn) {
      EXPECT_GE(reward["slotCount"], 1);
      ids.insert(reward["slotID"].str());
      qualities.insert(reward["slotQuality"].str());
    }
  }
  EXPECT_EQ(ids, (std::set<std::string>{"wood", "spices", "iron", "pearl", "obsidian", "sceptre"}));
  // The empty quality belongs to pearls and obsidian, which have none. A hundred draws are enough
  // here for even the Orange ones, with a weight of 1 in 100, to turn up.
  EXPECT_EQ(qualities, (std::set<std::string>{"", "White", "Green", "Blue", "Purple", "Orange"}));
}

TEST_F(KingLootTest, WhoHasFoundMuchTodayFindsLess) {
  const struct {
    const Good& good;
    std::string_view id;
    Value limit;
    // The limits add the value for palace level 5 to the one for v1: 3 + 1 = 4 pearls and 9 + 1 =
    // 10 green scepters.
    double atTwice;  // of what comes on a new day
  } cases[] = {{good::policyItem, "", 100, 0.1},
               {good::equipmentItem, "", 100, 0.1},
               {good::pearl, "", 4, 0},
               {good::obsidian, "", 4, 0},
               {good::sceptre, "Green", 10, 0}};
  for (const auto& [good, id, limit, atTwice] : cases) {
    SCOPED_TRACE(good.name);
    // The day's counters hold until this time. They apply to draws at time 0 and have run out for
    // those at Period::day.
    putAt(player, std::string(good.dayOf) + '.' + std::string(good.day.until), Period::day);
    double fresh = average(good, 0);
    EXPECT_GT(fresh, 3);
    // At exactly the limit the full amount still comes. At twice the limit a tenth is left of the
    // materials, and nothing of the goods counted by the piece.
    putAt(player, good.counters[0], limit, id);
    EXPECT_NEAR(average(good, 0), fresh, fresh / 5);
    putAt(player, good.counters[0], 2 * limit, id);
    EXPECT_NEAR(average(good, 0), atTwice * fresh, fresh / 20);
    EXPECT_NEAR(average(good, Period::day), fresh, fresh / 5);
  }
  EXPECT_EQ(player["playerInfo"]["king"]["policy"]["dailyLoot"], 200) << "drawing changes nothing";
  // The second counter is the total and doesn't end with the day. At sceptreTotalMax no scepter
  // comes even on a new day.
  putAt(player, good::sceptre.counters[1], 1000, "Green");
  EXPECT_EQ(average(good::sceptre, Period::day), 0);
}

TEST_F(KingLootTest, ChestsHoldWhatTheirRowSays) {
  Loot loot(player, 0, random);
  // Opens a chest 200 times and halves the count, so the result is a percentage. The first reward
  // alone tells whether king items or scrolls came.
  auto kingItems = [&](const Chest& chest) {
    int count = 0;
    for (int n = 0; n < 200; ++n) count += loot.open(chest)[0]["type"] != "scroll";
    return count / 2;
  };
  EXPECT_EQ(kingItems(chest::king(1)), 100);
  EXPECT_EQ(kingItems(chest::scrollBox), 0);
  EXPECT_NEAR(kingItems(chest::stamina), 51, 12);
  EXPECT_NEAR(kingItems(chest::dailyTask), 51, 12);
  // One level below kingshipUnlockPalaceLv the same chest gives scrolls only.
  player["buildings"]["palaceLv"] = 4;
  EXPECT_EQ(kingItems(chest::dailyTask), 0);
  player["gameSettings"].RemoveField("kingLootConfig");
  EXPECT_EQ(kingItems(chest::king(1)), 0);

  BSONObject gem{{"type", "gem"}, {"amount", 5}}, coins{{"type", "arenaCoin"}, {"amount", 7}};
  // Rewards passed in come first and in their order, and the chest's own fill up to ten. With
  // neither king settings nor scrolls left to draw from, only the passed ones remain.
  BSONObject rewards = loot.open(chest::honor, {coins, gem});
  EXPECT_EQ(rewards.Count(), 10);
  EXPECT_EQ(rewards[0], coins);
  EXPECT_EQ(rewards[1], gem);
  player["Scrolls"].Clear();
  EXPECT_EQ(Loot(player, 0, random).open(chest::honor, {gem}).Print(), '[' + gem.Print() + ']');
}

// All counters of a day end together.
TEST(KingLoot, WhatIsGrantedCountsForADay) {
  RulesGame game(serverPlayer("").Print());
  game.i.d.db["playerInfo"]["king"] = newKing();
  Field king = game.i.d.db["playerInfo"]["king"];
  auto grant = [&](std::string_view type, std::string_view id, std::string_view quality, Value count) {
    BSONObject reward{{"type", type}, {"slotID", id}, {"slotQuality", quality}, {"slotCount", count}};
    EXPECT_EQ(game.i.goods.grant(reward, "test").Count(), 0);
  };
  grant("policyItem", "wood", "Blue", 2);
  grant("sceptre", "sceptre", "White", 3);
  grant("sceptre", "sceptre", "Green", 4);
  // Two Blue ones are worth 2 * 25 whites.
  EXPECT_EQ(king["policy"]["dailyLoot"], 50);
  EXPECT_EQ(king["dailySceptreWhiteLoot"], 3);
  EXPECT_EQ(king["nextSceptreReset"], game.i.d.serverTime + Period::day);

  // Ends the scepters' day at this very moment. The next scepter first clears the daily counts of
  // all qualities, White included, and then counts itself, while the total goes on to 4 + 1 = 5.
  // The policy items have their own day and keep their 50.
  king["nextSceptreReset"] = game.i.d.serverTime;
  grant("sceptre", "sceptre", "Green", 1);
  EXPECT_EQ(king["dailySceptreWhiteLoot"], 0);
  EXPECT_EQ(king["dailySceptreGreenLoot"], 1);
  EXPECT_EQ(king["totalSceptreGreenLoot"], 5);
  EXPECT_EQ(king["policy"]["dailyLoot"], 50);
}

}  // namespace
