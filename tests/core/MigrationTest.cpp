/*
 * Runs dbVersionCheck on a player with many records missing and some half filled. The first test
 * compares what was added, what was kept and which parts were marked for refreshing, then runs the
 * check once more to see that it changes nothing. The second takes away data that some steps need
 * and looks at whether the others still do their work.
 */
#include "core/Migration.h"

#include "core/Sync.h"
#include "tests/core/RulesGame.h"

namespace {

struct MigrationTest : testing::Test {
  // The odd values, such as raw 90, atkSpeed 7 and auto 1, are there to be found unchanged
  // afterwards; a default written over them would show.
  RulesGame game{R"({
    "playerInfo": {"uuid": "me", "maxPopulation": 70, "notice": {"n25Finished": true}}, "buff": {}, "citiesCache": {"fav": {"c1": 1}},
    "strategies": {"WaterBait": {"raw": 90}},
    "units": {"lightInfantry": {"unitPhase": 2}, "heavyInfantry": {}, "cavalry": {}, "longRange": {}, "airForce": {}, "navy": {"atkSpeed": 7}},
    "buildings": {"palaceLv": 0}, "interact": {"ubid": ""}, "brotherhood": {"members": {"me": {"president": 1}}},
    "gameSettings": {"resControlv2": {"th1": {"moneyLimit": 5, "materialMaxRatio": 7}}},
    "Buildings": {"Barrack": {"lv1": {}, "lv9": {"auto": 1}, "lv10": {}}},
    "Scrolls": {"scroll17": {"unlockUnit": "null"}, "scroll18": {"unlockUnit": "Crossbowman"},
                "scroll19": {"unlockUnit": "Crossbowman"}, "scroll20": {"unlockUnit": "Archer"}},
    "CompoundScrolls": {"compoundScroll1": {"unlockUnit": "Crossbowman"}},
    "scrolls": {"scroll17": {"power": 9}, "scroll18": {"power": 50}, "scroll19": {"power": 100}},
    "compoundScrolls": {"compoundScroll1": {"power": 100}}})"};
  // Has to stand after game: members are set up in the order of their declaration, and this one
  // refers into game.
  DataEngine& i = game.i;
};

TEST_F(MigrationTest, BringsEveryRecordThatIsMissingAndChangesNoneThatIsThere) {
  dbVersionCheck(i);
  EXPECT_EQ(game.platform.errors(), "");
  for (const char* name : {"dailyTask",
                           "nextShareNotice",
                           "storeReviewed",
                           "fbImageCache",
                           "vip",
                           "winRate",
                           "rateBattles",
                           "dailyResourceControl",
                           "king",
                           "arena",
                           "helpDisable",
                           "dailyRewards",
                           "pvpData",
                           "broCoin",
                           "expedition",
                           "lngVersions",
                           "translationHelped",
                           "items",
                           "nextFreeChatReset",
                           "honorNextReward",
                           "advancedBuff",
                           "rts",
                           "syncKeys"})
    EXPECT_TRUE(game.at("playerInfo")[name]) << name;

  // Several values are derived. The three scrolls for the Crossbowman have 50, 100 and 100, which
  // makes currentPower 250 of 300, or 83 percent rounded down; the scrolls for "null" and the
  // Archer don't count. The limit moneyLimit 5 comes from th1 although palaceLv is 0, and rts
  // takes its maxPopulation 70 from playerInfo. The navy, which has no unitPhase, gets just the
  // power fields, and its atkSpeed stays 7.
  const std::pair<const char*, const char*> expected[] = {
      {"strategies.WaterBait.raw", "90"},
      {"strategies.EarthCover", R"({"raw":10,"strength":10,"upgrading":false,"upgradeUntil":0,"valid":1})"},
      {"citiesCache", R"({"fav":{"c1":1},"occupied":[],"favList":[]})"},
      {"playerInfo.notice.n25Finished", "true"},
      {"playerInfo.notice.n34Finished", "false"},
      {"playerInfo.dailyTask.task19", R"({"current":0,"rewarded":false})"},
      {"playerInfo.dailyResourceControl.moneyLimit", "5"},
      {"playerInfo.king.policy.arabicCiv", R"({"lng":"AR","mainLv":1,"attachLv":1,"attachBuffType":""})"},
      {"playerInfo.king.policy.gemBoughtSlot", "0"},
      {"playerInfo.king.equipment.gemBoughtSlot", "0"},
      {"playerInfo.king.equipmentItems.meteoriteOrange", "0"},
      {"playerInfo.king.totalSceptrePurpleLoot", "0"},
      {"playerInfo.pvpData.s9Rewarded", "false"},
      {"playerInfo.rts.maxPopulation", "70"},
      {"playerInfo.rts.items.bigBomb5", R"({"unlocked":1,"own":1,"cd":0})"},
      {"units.lightInfantry",
       R"({"unitPhase":2,"currentPowerMax":300,"currentPower":250,"currentPowerPercent":83,"star":5,"atkSpeed":50,"atkAccuracy":50,"atkSplash":20,"atkCriticalOdd":20,"miss":20})"},
      {"units.navy", R"({"atkSpeed":7,"currentPowerMax":0,"currentPower":0,"currentPowerPercent":0})"},
      {"Buildings.Barrack", R"({"lv1":{"starNeed":2},"lv9":{"auto":1,"starNeed":4},"lv10":{"starNeed":5}})"},
  };
  // Print gives the fields in their order, so a record that is filled up must keep its old fields
  // in front and get the new ones after them.
  for (const auto& [path, json] : expected) EXPECT_EQ(game.at(path).Print(), json) << path;
  // The settings for th1 have no moneyMax, and a limit that is not set there must not be made up.
  EXPECT_FALSE(game.at("playerInfo.dailyResourceControl").HasField("moneyMax"));
  EXPECT_EQ(game.at("playerInfo.pvpData.nextReset"), RulesGame::now + 23 * kHour);
  // 3 and 28 more counters of items, and the same 28 as boosts.
  EXPECT_EQ(game.at("playerInfo.items").Count(), 4 + 28);
  EXPECT_EQ(game.at("buff").Count(), 28);
  // Compared as a whole set: a part that is missing here or marked without need fails the test.
  EXPECT_EQ(i.sync.marked().refreshKeys,
            (std::set<std::string_view>{"KingData", "ArenaData", "DailyRewards", "PVPData", "Expedition",
                                        "PlayerItems", "Buff", "Strategy", "Units"}));
  std::string first = i.d.db.Print();
  // An hour later, so a time such as nextReset that was counted from now a second time would show
  // in the printed text.
  i.d.serverTime += kHour;
  dbVersionCheck(i);
  EXPECT_EQ(i.d.db.Print(), first);
}

TEST_F(MigrationTest, AStepThatFailsLeavesOutNoOther) {
  // Without resControlv2 there is nothing to take the daily limits from, so that record stays out,
  // while syncKeys, which needs neither settings nor units, must still come.
  i.d.db["gameSettings"].Clear();
  i.d.db["units"].Clear();
  dbVersionCheck(i);
  EXPECT_FALSE(game.at("playerInfo.dailyResourceControl"));
  EXPECT_TRUE(game.at("playerInfo.syncKeys"));
}

}  // namespace
