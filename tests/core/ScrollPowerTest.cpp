/*
 * Checks the two halves of a scroll's power: the tables that turn it into quality, star, next step
 * and copies, and the upgrade that gives it to old player records, which counted used scrolls by
 * level. The upgrade runs twice over one record, as it would on two starts, and the results must
 * not move the second time. Unit values are then read back, since they are summed from the
 * scrolls.
 */
#include "core/ScrollPower.h"

#include "core/InventoryUpgrade.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "tests/core/RulesGame.h"

namespace {

TEST(ScrollPower, ItsBandsAreQualitiesAndStars) {
  // Bands end at 10, 25, 45, 70 and 100, with five steps of 2, 3, 4, 5 and 6 in turn: 10 + 5 * 3 =
  // 25. The end of a band still has its quality with five stars, but its step is already that of
  // the next: 10 gives quality 1, step 3. From 100 on there is no step left.
  const struct {
    Value power;
    int quality, star, step, copies;
  } cases[] = {{0, 1, 0, 2, 1},    {9, 1, 4, 2, 1},     {10, 1, 5, 3, 1},   {11, 2, 0, 3, 3},
               {25, 2, 5, 4, 3},   {45, 3, 5, 5, 10},   {70, 4, 5, 6, 30},  {71, 5, 0, 6, 100},
               {99, 5, 4, 6, 100}, {100, 5, 5, 0, 100}, {105, 5, 5, 0, 100}};
  for (const auto& [power, quality, star, step, copies] : cases) {
    SCOPED_TRACE(power);
    EXPECT_EQ(scrollPowerToQuality(power), quality);
    EXPECT_EQ(scrollPowerToStar(power), star);
    EXPECT_EQ(getScrollPowerInc(power), step);
    EXPECT_EQ(qualityOf(power).copies, copies);
  }
  // A bound belongs to the higher star: 0.0999 gives one star and 0.1 gives two.
  for (auto [part, star] : {std::pair{0.0999f, 1}, {0.1f, 2}, {0.3f, 3}, {0.5f, 4}, {0.8f, 5}})
    EXPECT_EQ(getUnitStarByPercent(part), star) << part;
}

// Through two starts: what is up to date stays as it is, also what has come since.
TEST(ScrollPower, OldScrollsKeepWhatTheyHaveDone) {
  RulesGame game(R"({
    "playerInfo": {}, "units": {"lightInfantry": {"atk": 10}, "heavyInfantry": {"atk": 10, "unitPhase": 1},
                                "cavalry": {}, "longRange": {}, "airForce": {}, "navy": {}},
    "Units": {"Swordsman": {"unitType": "heavyInfantry", "unitPhase": 1}},
    "Scrolls": {"scroll1": {"unlockUnit": "null"}, "scroll18": {"unlockUnit": "Swordsman", "atk": 2},
                "scroll40": {"unlockUnit": "Swordsman", "atk": 2}, "scroll41": {"unlockUnit": "Swordsman"},
                "scroll42": {"unlockUnit": "Swordsman"}, "scroll43": {"unlockUnit": "Dragon"}},
    "CompoundScrolls": {},
    "scrolls": {"scroll18": {"lv1Used": 1, "lv4Count": 3, "lv4Used": 4},
                "scroll40": {"lv1Used": 3, "lv2Used": 1, "lv5Used": 1, "lv2Count": 7},
                "scroll41": {"scrollUpgraded": false, "lv1Used": 3},
                "scroll42": {"power": 9, "activating": true, "lv2Count": 7}, "scroll43": {"lv1Used": 1}}})");
  for (const char* start : {"the first", "the second"}) {
    SCOPED_TRACE(start);
    inventoryUpgrade(game.i);
    game.i.units.updatePower();
    EXPECT_EQ(game.at("scrolls.scroll18.power"), 2 + 5 * 5);
    EXPECT_EQ(game.at("scrolls.scroll18.lv4Count"), 0);
    EXPECT_EQ(game.at("scrolls.scroll40.power"), 15);
    EXPECT_EQ(game.at("scrolls.scroll40.lv2Count"), 7);
    // It is marked as not upgraded and gets no power, so it adds nothing to the sums below.
    EXPECT_FALSE(game.at("scrolls.scroll41").HasField("power"));
    EXPECT_TRUE(game.at("scrolls.scroll42.activating").b());
    EXPECT_EQ(game.at("scrolls.scroll42.lv2Count"), 7);
    // Its unit is not in the Units table, so the record stays exactly as it was.
    EXPECT_EQ(game.at("scrolls.scroll43").Print(), R"({"lv1Used":1})");
    FieldView unit = game.at("units.heavyInfantry");
    // Added once, not once per start: 10 + 24 = 34 in both rounds.
    EXPECT_EQ(unit["atk"], 10 + 3 * 4 * 2);
    EXPECT_EQ(unit["power"], 27 + 15);
    // The 9 of scroll42, which is still activating, count here but not in power. Four scrolls name
    // the Swordsman, each good for 100, hence 400, and 51 / 400 = 0.1275 fits two stars.
    EXPECT_EQ(unit["currentPower"], 27 + 15 + 9);
    EXPECT_EQ(unit["currentPowerMax"], 400);
    EXPECT_EQ(unit["star"], 2);
  }
  EXPECT_EQ(game.i.sync.marked().entries.at("scrolls").size(), 2u);
}

}  // namespace
