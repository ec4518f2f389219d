// What bonuses make of two armies.
#include "core/ArmyBonuses.h"

#include <gtest/gtest.h>

#include "core/UnitItemBuff.h"
#include "datatree/BSONObject.h"

namespace {

// The given strategies with their effects in percent, and the given scrolls.
ArmyBonuses with(std::map<std::string_view, int> strategies, std::set<std::string_view> scrolls = {}) {
  ArmyBonuses bonuses;
  // The map is this function's own copy, so a lookup may add to it: a strategy that the caller
  // left out gets 0. A name that kStrategies doesn't hold is passed over silently, so a misspelt
  // one shows only in the expected text.
  for (size_t n = 0; n < kStrategies.size(); ++n) bonuses.strategies[n] = strategies[kStrategies[n].name];
  for (size_t n = 0; n < kScrollBuffs.size(); ++n)
    bonuses.scrollBuffs[n] = scrolls.contains(kScrollBuffs[n].name);
  return bonuses;
}

// The factors that are not 1, as in "atk 1.3 ".
std::string changed(const ArmyBuffs& buffs) {
  std::ostringstream text;
  // A factor counts as untouched only if it is exactly 1. The names come out in the order of
  // kUnitAttributes, which the expected strings have to follow.
  for (const UnitAttribute& attribute : kUnitAttributes)
    if (float buff = buffs.*attribute.buff; buff != 1) text << attribute.name << ' ' << buff << ' ';
  return text.str();
}

TEST(ArmyBonuses, HelpTheOwnArmyAndHarmTheEnemysDownToAFloor) {
  struct Case {
    ArmyBonuses attacker, defender;
    float council;
    std::string attackerBuffs, defenderBuffs;
  };
  // Opposing effects meet in one factor: WaterBait 10 less WaterFlank 4 leaves a morale of 1.06.
  // WinterComing takes 0.3 from an atkSpeed of 1.4, but where nothing has raised atkSpeed it stays
  // at 1. FireStorm 90 would leave 0.1 of a factor, yet none is expected below 0.3.
  const Case cases[] = {
      {{}, {}, 0, "", ""},
      {{}, {}, 0.05f, "atk 1.05 ", "atk 1.05 "},
      {with({{"WaterBait", 10}, {"WindBlitz", 50}, {"EarthCover", 5}, {"AirDistraction", 20}}),
       with({{"FireHumanwave", 30}, {"WindMiss", 15}, {"WaterFlank", 4}}), 0,
       "armor 1.05 atkSpeed 1.5 morale 1.06 ", "atk 0.8 miss 1.15 united 1.3 "},
      {{}, with({{"EarthAmbush", 40}}, {"ShadowofFear"}), 0, "armor 0.5 ", ""},
      {{}, with({{"FireStorm", 90}}, {"WinterComing", "FogofWar"}), 0, "atkAccuracy 0.7 united 0.3 ", ""},
      {with({}, {"AgileRage"}), with({}, {"WinterComing"}), 0, "", ""},
      {with({{"WindBlitz", 40}}), with({}, {"WinterComing"}), 0, "atkSpeed 1.1 ", ""},
      {with({}, {"LunaBlessing", "SonofSun"}), with({{"AirDistraction", 90}}, {"PrimalRoar"}), 0, "atk 0.9 ",
       ""},
      {{}, with({}, {"LunaBlessing", "SonofSun", "VengefulSpirit", "RequiemofSouls"}), 0, "", ""},
      {with({}, {"EarthShake", "IntrepidAssault", "BattleTrance", "WarofGod", "FanaticsArmor"}),
       {},
       0,
       "atk 1.3 armor 1.3 atkAccuracy 1.3 atkSplash 1.3 atkCriticalOdd 1.3 ",
       ""},
  };
  for (const Case& row : cases) {
    // The council's part is handed over with the attacker's own bonuses but raises the atk of both
    // sides, as the row with 0.05 shows.
    auto [attacker, defender] = armyBuffs(row.attacker, row.defender, {.council = row.council});
    EXPECT_EQ(changed(attacker), row.attackerBuffs);
    EXPECT_EQ(changed(defender), row.defenderBuffs);
  }
}

// Percentages for one type are summed across their sources and become a fraction: 15 from items, 7
// from cities and 20 from the king make 0.42. No bonus is 0 here, while for the factors of the
// whole army it is 1.
TEST(ArmyBonuses, OfATypeComeFromItemsAndForTheAttackerFromCitiesAndKing) {
  ArmyBonuses attacker, defender;
  attacker.items["cavalry"].atk = 15;
  defender.items["navy"].health = 20;
  AttackerBonuses own;
  own.cities["cavalry"] = {.health = 5, .atk = 7};
  own.king["cavalry"].atk = 20;
  auto [x, y] = armyBuffs(attacker, defender, own);
  EXPECT_FLOAT_EQ(x.types["cavalry"].atk, 0.42f);
  EXPECT_FLOAT_EQ(x.types["cavalry"].health, 0.05f);
  // The cities and the king passed in belong to the attacker, so the defender's cavalry must get
  // nothing from them.
  EXPECT_EQ(y.types["cavalry"].atk, 0);
  EXPECT_FLOAT_EQ(y.types["navy"].health, 0.2f);

  std::string text = printBuff(x, "Ann");
  // Each value has a line of its own, so the count notices one that is added or dropped.
  EXPECT_EQ(std::ranges::count(text, '\n'), 25);
  EXPECT_TRUE(text.starts_with("BUFF FINAL Ann atkBuff 1\nBUFF FINAL Ann defBuff 1\n")) << text;
  EXPECT_NE(text.find("BUFF FINAL Ann cavalryAtkBuff 0.42"), std::string::npos) << text;
}

TEST(Strategies, WorkTheLessTheStrongerTheyAre) {
  // The expected values fit 100 * strength / (strength + 500): 250 of 750 is 33.3, rounded to 33,
  // and 1500 of 2000 is 75. Tripling the strength from 500 adds only half as much again.
  for (auto [strength, effect] : {std::pair{0, 0}, {250, 33}, {500, 50}, {1500, 75}})
    EXPECT_EQ(roundEven(strategyEffect(strength)), effect) << strength;
}

TEST(Strategies, CanBeResearchedUpToTheirHighestStrength) {
  BSONObject db(R"({"strategies":{"WindMiss":{"raw":10},"AirDeception":{"raw":10}},
                    "Strategies":{"WindMiss":{"maxStrength":30,"upgradeStep":10},"20":{"upgradeTime":60},
                                  "30":{"upgradeTime":66},"40":{"upgradeTime":73}}})");
  // The next step is looked up under raw plus upgradeStep: 10 leads to "20" and its 60 seconds.
  // From 30 it would be "40", which the table has, but maxStrength ends at 30. From 7 it would be
  // "17", which has no entry. Where there is no step, upgradeTime reads as 0.
  for (auto [raw, seconds] : {std::pair{10, 60}, {20, 66}, {25, 0}, {30, 0}, {7, 0}}) {
    db["strategies"]["WindMiss"]["raw"] = raw;
    EXPECT_EQ(nextStrategyStep(db, "WindMiss")["upgradeTime"], seconds) << raw;
  }
  EXPECT_FALSE(nextStrategyStep(db, "AirDeception")) << "the table doesn't know it";
  EXPECT_FALSE(nextStrategyStep(db, "WaterBait"));
}

// The numbers under "buff" are the times at which the items end, and percentages of items still at
// work add up.
TEST(UnitItemBuff, AddsWhatIsStillAtWork) {
  const BSONObject settings(R"({"itemControl":{"allAtk7Day":{"buffEffect":10},"allAtk1Day":{"buffEffect":10},
                                "cavalryAtk1Day":{"buffEffect":5},"cavalryHealth7Day":{"buffEffect":15}}})");
  BSONObject player(R"({"buff":{"allAtk1Day":0,"allHealth1Day":0,"allAtk7Day":1000,"cavalryAtk1Day":5000,
                        "cavalryHealth7Day":900}})");
  // The player is captured by reference, so the field removed further down is missing for the last
  // call too.
  auto attack = [&](std::string_view type, Value now) {
    return getUnitItemBuff(player, settings, type, "Atk", now);
  };
  // At 400 both allAtk7Day with 10 and cavalryAtk1Day with 5 are running, and 1000 - 400 leaves
  // 600.
  EXPECT_EQ(attack("cavalry", 400).percent, 15);
  EXPECT_EQ(attack("cavalry", 400).left, 600) << "of the one for all types, though the other lasts longer";
  // An item still works at the very moment it ends, with 0 left. One tick later only the cavalry's
  // own remains, for 5000 - 1001 = 3999.
  EXPECT_EQ(attack("cavalry", 1000).percent, 15);
  EXPECT_EQ(attack("cavalry", 1000).left, 0);
  EXPECT_EQ(attack("cavalry", 1001).percent, 5);
  EXPECT_EQ(attack("cavalry", 1001).left, 3999);
  EXPECT_EQ(attack("navy", 1001).percent, 0);

  auto all = getUnitItemBuffs(player, settings, 400);
  EXPECT_EQ(all["cavalry"].health, 15);
  EXPECT_EQ(all["navy"].atk, 10);
  // The field held 0 and added nothing, but its presence matters: without it even the items that
  // are still running count for nothing.
  player["buff"].RemoveField("allAtk1Day");
  EXPECT_EQ(attack("cavalry", 400).percent, 0) << "a record from before there were items";
}

}  // namespace
