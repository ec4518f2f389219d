/*
 * Works out what king, council, brotherhood, items and cities add to a player's income, costs and
 * army, all read from one tree of game data. Most of the getters give either an addition, where 0
 * changes nothing, or a factor for a cost, where 1 changes nothing. The update methods write
 * results back: into the strategies, the attack of units and the manager's own cityBuff. The tests
 * change single fields of a common starting tree and compare the outcome.
 */
#include "core/BuffManager.h"

#include "tests/core/RulesGame.h"

namespace {

struct BuffManagerTest : testing::Test {
  RulesGame game{R"({
    "playerInfo": {"policyBuff": {"moneyBuff": 5, "civResBuff": 10, "trainTSBuff": 30, "militaryBuildingTimeBuff": 60,
                                  "civBuildingResBuff": 120, "resourceBuildingResBuff": 20}, "advancedBuff": {}},
    "interact": {"ubid": "us"}, "buildings": {"foreignMinistryLv": 4},
    "brotherhood": {"memberBuff": {"1": {"factor": 4, "curLv": 1, "unlockForeignMinistryLv": 0},
                                   "2": {"factor": 500, "curLv": 3, "unlockForeignMinistryLv": 4},
                                   "3": {"factor": 500, "curLv": 3, "unlockForeignMinistryLv": 5}}},
    "councils": {"current": {"policies": {"policy2": {"status": 1, "funcNum": 10}, "policy16": {"status": 1, "funcNum": 20},
                                          "policy6": {"status": 1, "funcNum": 15}, "policy10": {"status": 0, "funcNum": 50},
                                          "policy12": {"status": 1, "funcNum": 10}},
                             "brotherhoods": [{"ubid": "them", "buff": 9}, {"ubid": "us", "buff": 1500}]}},
    "strategies": {"WaterBait": {"raw": 250, "strength": 250}, "WaterFlank": {"raw": 30, "strength": 30}},
    "gameSettings": {"itemControlV2": {"ReduceBuildingTime": {"effect": 50}},
                     "worldDominationControl": {"lvFactor": 3, "st2": 5, "st2v2": 7, "st3v2": 1},
                     "worldWarSettings": {"specialCityList": {"c1": 1}, "specialCityScore": 40}},
    "citiesCache": {"occupied": ["c1", "c2", "c3", "lost"]}})"};
  // These two refer into the game, so they have to be declared after it.
  DataEngine& i = game.i;
  BuffManager& bm = i.bm;
};

TEST_F(BuffManagerTest, AddsUpWhatThePlayerHas) {
  // A copy of the untouched tree, from which each case starts again.
  const XSONObject start = i.d.db;
  using Get = std::function<double(BuffManager&)>;
  const struct {
    const char* what;
    std::function<void(Field db)> given;
    Get get;
    double expected;
  } cases[] = {
      {"money: council and king", {}, [](auto& b) { return b.getMoneyProductBuff(); }, 0.15},
      {"and a boost",
       [](Field db) {
         // The end itself still counts. The boost adds 1 to the 0.10 of the council and the king's
         // 0.05.
         db["playerInfo"]["money"] = BSONObject{{"doubleUntil", RulesGame::now}};
       },
       [](auto& b) { return b.getMoneyProductBuff(); }, 1.15},
      {"a boost that ended half a second ago",
       [](Field db) {
         // A boost lasts a little past its end: 500 milliseconds later it still gives 2, and 1,500
         // milliseconds later it gives nothing.
         db["playerInfo"]["timeSand"] = BSONObject{{"doubleUntil", RulesGame::now - 500}};
       },
       [](auto& b) { return b.getTimesandProductBuff(); }, 2},
      {"and one and a half",
       [](Field db) {
         db["playerInfo"]["timeSand"] = BSONObject{{"doubleUntil", RulesGame::now - 1500}};
       },
       [](auto& b) { return b.getTimesandProductBuff(); }, 0},
      {"a policy that is not in force, a ministry that is too small",
       {},
       [](auto& b) { return b.getMaterialProductBuff(); },
       0},
      {"a brotherhood's buff", {}, [](auto& b) { return b.getAlchemyBroBuff(); }, 0.0004},
      {"of a brotherhood that he has left", [](Field db) { db["interact"]["ubid"] = ""; },
       [](auto& b) { return b.getAlchemyBroBuff(); }, 0},
      {"casino", {}, [](auto& b) { return b.getCasinoResourceFinal(10); }, 12},
      {"training: the greater reduction", {}, [](auto& b) { return b.getTSTrainBuff(); }, 0.7},
      {"training: policy 2 without 16",
       [](Field db) {
         // The king's 30 percent beat the council's until now, giving 0.7. With his buffs and
         // policy16 gone, the 10 percent of policy2 remain, so 0.9.
         db["councils"]["current"]["policies"]["policy16"]["status"] = 0;
         db["playerInfo"]["policyBuff"] = DataTree::obj();
       },
       [](auto& b) { return b.getTSTrainBuff(); }, 0.9},
      {"training costs at least 1", [](Field db) { db["playerInfo"]["policyBuff"]["trainTSBuff"] = 70; },
       [](auto& b) { return b.getTSTrainFinal(1); }, 1},
      {"but nothing costs nothing", {}, [](auto& b) { return b.getTSTrainFinal(0); }, 0},
      {"training can cost no time sand",
       [](Field db) { db["playerInfo"]["policyBuff"]["trainTSBuff"] = 120; },
       [](auto& b) { return b.getTSTrainBuff(); }, 0},
      {"of all else that the king reduces a quarter remains",
       {},
       [](auto& b) { return b.getKingBuildingResBuff(kind::palace); },
       0.25},
      {"by category", {}, [](auto& b) { return b.getKingBuildingResBuff(kind::bank); }, 0.8},
      {"king and item",
       [](Field db) { db["playerInfo"]["advancedBuff"]["ReduceBuildingTime"] = RulesGame::now; },
       [](auto& b) { return b.getKingBuildingTimeBuff(kind::barrack); }, 0},
      {"of the king's part three quarters count beside an item",
       [](Field db) {
         // The king's 300 percent are cut to 75 before the item's 20 are added, which leaves 0.05.
         // In the case before, 60 and 50 came to more than 100, and the factor stopped at 0.
         db["playerInfo"]["advancedBuff"]["ReduceBuildingTime"] = RulesGame::now;
         db["playerInfo"]["policyBuff"]["militaryBuildingTimeBuff"] = 300;
         db["gameSettings"]["itemControlV2"]["ReduceBuildingTime"]["effect"] = 20;
       },
       [](auto& b) { return b.getKingBuildingTimeBuff(kind::barrack); }, 0.05},
      {"the item alone",
       [](Field db) {
         // The item works up to and including this moment. One millisecond later it is over,
         // without the short delay that the boosts have.
         db["playerInfo"]["advancedBuff"]["ReduceBuildingTime"] = RulesGame::now;
         db["playerInfo"].RemoveField("policyBuff");
       },
       [](auto& b) { return b.getKingBuildingTimeBuff(kind::barrack); }, 0.5},
      {"an item that has run out",
       [](Field db) { db["playerInfo"]["advancedBuff"]["ReduceBuildingTime"] = RulesGame::now - 1; },
       [](auto& b) { return b.getKingBuildingTimeBuff(kind::bank); }, 1},
      {"world war", {}, [](auto& b) { return b.getWorldWarBuff(); }, 0.15},
      {"in a match", {}, [](auto& b) { return b.getWorldWarMatchBuff(); }, 0.075},
      {"half of 5 is 2", [](Field db) { db["councils"]["current"]["brotherhoods"][1]["buff"] = 5; },
       [](auto& b) { return b.getWorldWarMatchBuff(); }, 0.0002},
      {"nothing is known yet", [](Field db) { db.Clear(); },
       [](auto& b) { return b.getMaterialProductBuff() + b.getWorldWarBuff() + b.getTSTrainBuff(); }, 1},
  };
  for (const auto& [what, given, get, expected] : cases) {
    SCOPED_TRACE(what);
    // The tree is restored in place, because the manager reads it through the engine. Cases
    // without a change have an empty function, which must not be called.
    i.d.db = start;
    if (given) given(i.d.db);
    EXPECT_NEAR(get(bm), expected, 1e-6);
  }
}

TEST_F(BuffManagerTest, StrategiesFollowTheBrotherhood) {
  // Clears the marks of earlier writes, so that the ones seen afterwards come from the update
  // alone.
  i.d.db.initWriteSignals();
  bm.update();
  // 15 percent more than 250 is 287.5, rounded to 288. WaterFlank gets no share and keeps its raw
  // 30.
  EXPECT_EQ(game.at("strategies.WaterBait.strength"), 288);
  EXPECT_EQ(game.at("strategies.WaterFlank.strength"), 30);
  EXPECT_TRUE(i.d.db.isWritable("strategies"));
  // The second update finds the strengths as they should be and must write nothing. If it started
  // from the strength instead of raw, 288 would grow again and be marked.
  i.d.db.initWriteSignals();
  bm.update();
  EXPECT_FALSE(i.d.db.isWritable("strategies"));
}

TEST_F(BuffManagerTest, OfTheCitiesThatStrengthenTheSameTheBestCounts) {
  BSONObject cityData(
      R"({"c1":{"st":2,"buf":6}, "c2":{"st":3,"buf":6}, "c3":{"st":2,"buf":99}, "lost":{"st":2,"buf":1}})");
  BSONObject cityXSON(R"({"c1":{"lv":5}, "c2":{"lv":0}, "c3":{"lv":1}})");
  bm.updateCityBuff(cityData, cityXSON);
  // c1 and c2 both have buf 6, and the stronger one counts alone instead of both being added. The
  // 7 is st2v2 and the 62 comes with level 5.
  EXPECT_EQ(bm.cityBuff["cavalry"].atk, 7 + 62);
  EXPECT_EQ(bm.cityBuff["cavalry"].health, 0);
  EXPECT_EQ(bm.cityBuff["lightInfantry"].health, 0);
  // The text shows 67, which is the same 62 with st2 instead of st2v2. The 40 points are added
  // because c1 is in specialCityList.
  EXPECT_EQ(bm.getCityBuffDesc("c1", cityData, cityXSON),
            "Cavalry Attack +67% | <color=#A12727>+40 points</color>");
  // This city is in cityData but has no entry in cityXSON, so there is nothing to describe.
  EXPECT_EQ(bm.getCityBuffDesc("lost", cityData, cityXSON), "");

  BSONObject army(R"({"units":{"navy":{"atk":1000},"cavalry":{}}})");
  bm.updateUnitAttack(army);
  // 1000 becomes 1150, while a unit without an attack isn't given one.
  EXPECT_EQ(army.Print(), R"({"units":{"navy":{"atk":1150},"cavalry":{}}})");
}

}  // namespace
