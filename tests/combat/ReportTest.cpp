/*
 * Checks the report written after a battle: what it holds in each mode, how its sums come about,
 * and that writing it changes neither player. report() prepares the battle, fights it and hands
 * the same Random on to writeReport(), so one sequence from a fixed seed decides both the fight
 * and the rest of the report.
 */
#include <gtest/gtest.h>

#include "core/UnitPrices.h"
#include "tests/combat/Examples.h"

namespace {

struct ReportTest : testing::Test, Examples {
  BSONObject report(const Encounter& encounter, std::optional<int> stars = {}) const {
    Random random(11);
    Battle battle = prepareBattle(encounter);
    // Stars given by the test take the place of those from the fight, so a victory or a defeat can
    // be asked for; without them the fight decides.
    return writeReport(encounter, battle, battle.fight(random), random,
                       {.urid = "u1", .validTimestamp = 5, .stars = stars});
  }
};

TEST_F(ReportTest, IsTheSameEachTimeAndChangesNobody) {
  // The encounter is made from these very players, so a write during the battle or the report
  // would show in them; the copies keep what they were.
  BSONObject defender = times(0.5), before = grown, defenderBefore = defender;
  std::string first = report(meet(grown, defender)).Print();
  EXPECT_EQ(report(meet(grown, defender)).Print(), first);
  EXPECT_EQ(grown.Print(), before.Print());
  EXPECT_EQ(defender.Print(), defenderBefore.Print());
}

TEST_F(ReportTest, OfEachModeTellsWhatItIsForAndNoSecret) {
  struct Row {
    const BattleMode& mode;
    bool honor, loot, finds;
  };
  // A campaign gives loot and finds but no honour; arena, expedition and world war give none of
  // the three.
  const Row rows[] = {
      {battle::normal, true, true, true},      {battle::target, true, true, true},
      {battle::broWar, true, true, true},      {battle::campaign, false, true, true},
      {battle::arena, false, false, false},    {battle::expedition, false, false, false},
      {battle::worldWar, false, false, false},
  };
  BSONObject defender = times(0.5);
  for (const Row& row : rows) {
    SCOPED_TRACE(row.mode.name);
    Encounter encounter = meet(grown, defender, row.mode);
    // The stars go into the name, so "scroll2" shows that the finder was asked with the stars of
    // the report, not with those of the fight.
    encounter.finds = [](int stars) {
      return Finds{.scrolls = DataTree::arr({"scroll" + std::to_string(stars)}),
                   .items = DataTree::arr({"item7"})};
    };
    BSONObject won = report(encounter, 2), lost = report(encounter, 0);
    EXPECT_EQ(won["mode"], row.mode.name);
    EXPECT_EQ(won.HasField("attackerHonorInc"), row.honor);
    EXPECT_EQ(won["oppLootMoney"] > 0, row.loot);
    EXPECT_EQ(won["lootScrolls"].Print(), row.finds ? R"(["scroll2"])" : "[]");
    // The finder would offer scroll0 and item7 here too, but a defeat brings nothing home.
    EXPECT_EQ(lost["lootScrolls"].Print() + lost["lootItems"].Print(), "[][]");
    EXPECT_EQ(won["canRevenge"].b(), row.mode.name == battle::normal.name);
    // Examples puts these values into the player, and times() copies them to the defender. The
    // whole text is searched, so neither a field name nor a value may turn up at any depth.
    for (const char* secret : {"correct horse", "KEYOFTHEFILESABC", "password", "permKey"})
      EXPECT_EQ(won.Print().find(secret), std::string::npos) << secret;
  }
}

TEST_F(ReportTest, AddsUpWhatWasLostAndWon) {
  BSONObject attacker = grown, defender = times(0.25);
  // Borrowed units fall as well, but warValue and populationRelease count only his own; the others
  // are told in broUnitsLost.
  attacker["units"]["broArmy"] =
      BSONObject{{"unitType", "navy"}, {"unitPhase", 1}, {"own", 200},       {"atk", 17},
                 {"health", 48},       {"atkSpeed", 99}, {"atkAccuracy", 50}};
  BSONObject won = report(meet(attacker, defender));
  EXPECT_EQ(won["stars"], 3);
  EXPECT_EQ(won["defenderLostPercentage"], 40) << "more is not told";
  Value worth = 0, units = 0;
  for (std::string_view type : kUnitTypes) {
    Value lost = won["unitsLost"][type].GetNumber();
    FieldView unit = attacker["units"][type];
    worth += lost * calculatePrice(unit["atk"].GetNumber(), unit["health"].GetNumber());
    units += lost;
  }
  EXPECT_EQ(won["warValue"], worth);
  EXPECT_EQ(won["populationRelease"], units);
  EXPECT_FALSE(won["unitsLost"].HasField("airForce")) << "he has none";
  EXPECT_TRUE(won["broUnitsLost"].HasField("navy"));
  // One civilisation resource counts as much as ten of money or material. relativeRevenue is this
  // sum less the worth of the lost units.
  Value revenue = won["oppLootMoneyWithReward"].GetNumber() + won["oppLootMaterialWithReward"].GetNumber() +
                  10 * won["oppLootCivRes"].GetNumber();
  EXPECT_EQ(won["rawRevenue"], revenue);
  EXPECT_EQ(won["relativeRevenue"], revenue - worth);
  EXPECT_GT(won["relativeRevenue"], 0) << "an attack on somebody weaker pays";
  // Compared as exact text, so a further field of playerInfo that got into the report would fail
  // here.
  EXPECT_EQ(won["attackerPlayerInfo"].Print(), R"({"username":"grown","prestige":28900,"palaceLv":5})");
  EXPECT_EQ(won["attackerUnits"]["cavalry"].Print(), R"({"own":60,"unitPhase":2,"star":2})");
}

}  // namespace
