/*
 * Checks Loot against a small hand-written player: which scrolls and items can be found, how many
 * come at once, and how much resources and gems amount to. The draws are random, so the tests
 * repeat them and compare the set of outcomes; that fails on a result that must not come as well
 * as on one that is missing. The last test draws with the server's tables and passes the finds on
 * to goods.
 */
#include "core/Loot.h"

#include "core/Goods.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

using Ids = std::vector<std::string>;

// He has got from swordsmen to spearmen, and has no chariots yet.
constexpr const char* kPlayer = R"({
  "Units": {"Swordsman": {"unitType": "heavyInfantry", "unitPhase": 1}, "Spearman": {"unitType": "heavyInfantry", "unitPhase": 2},
            "Chariot": {"unitType": "cavalry", "unitPhase": 1}},
  "units": {"heavyInfantry": {"unitPhase": 2}, "cavalry": {"unitPhase": 0}},
  "Scrolls": {
    "scroll1": {"scrollName": "spell", "unlockUnit": "null"},
    "scroll18": {"scrollName": "a", "unlockUnit": "Swordsman", "part1": "iron", "part2": "lost"},
    "scroll28": {"scrollName": "b", "unlockUnit": "Spearman", "part1": "iron", "part2": "leather"},
    "scroll29": {"scrollName": "c", "unlockUnit": "Spearman", "part1": "leather", "part2": "leather"},
    "scroll22": {"scrollName": "d", "unlockUnit": "Chariot", "part1": "oats", "part2": "oats"},
    "scroll99": {"scrollName": "e", "unlockUnit": "Dragon"}, "scroll98": {}},
  "CompoundScrolls": {"compoundScroll6": {"unlockUnit": "Spearman", "com1": "b", "com2": "unheard", "part1": "oats"}},
  "scrolls": {"scroll29": {"power": 100}}, "compoundScrolls": {},
  "items": {"item3": {"itemName": "iron"}, "item4": {"itemName": "leather"}, "item6": {"itemName": "oats"}},
  "buildings": {"barrackLv": 5},
  "playerInfo": {"advancedBuff": {"DoubleLoot": 1000}}})";

struct LootTest : testing::Test {
  BSONObject player{kPlayer};
  Random random{5};

  // Whatever comes in a hundred draws.
  std::string found(Ids (Loot::*get)(std::string_view, int)) {
    // The set drops repeats and sorts the ids, so expected texts list them in alphabetical order,
    // each with a space after it.
    std::set<std::string> all;
    Loot loot(player, 0, random);
    // Mode "" with one star gives a single find per call, as the test of modes below checks.
    for (int n = 0; n < 100; ++n)
      for (const std::string& id : (loot.*get)("", 1)) all.insert(id);
    std::string text;
    for (const std::string& id : all) text += id + ' ';
    return text;
  }
};

// While compoundScroll6 is unfinished, its com1 "b" keeps scroll28 wanted and its part1 keeps oats
// (item6) wanted. After it comes scroll18 of the earlier Swordsman, for which just iron is found,
// since no item is named "lost". With that finished too, scrolls of any unit in the table come,
// even the Chariot, but not those for "null", for the unknown Dragon or for no unit.
TEST_F(LootTest, UnitsOfNowComeFirstThenEarlierOnesThenAny) {
  const struct {
    std::string_view finished;  // from now on
    std::string scrolls, items;
  } cases[] = {
      {"scroll29", "scroll28 ", "item3 item4 item6 "},
      {"scroll28", "scroll28 ", "item6 "},  // the compound scroll still needs it
      {"compoundScroll6", "scroll18 ", "item3 "},
      {"scroll18", "scroll18 scroll22 scroll28 scroll29 ", ""},
  };
  // The player is not reset between cases: finished scrolls add up, so the order of the cases
  // matters.
  for (const auto& [id, scrolls, items] : cases) {
    SCOPED_TRACE(id);
    Field own = player[id.starts_with("compound") ? "compoundScrolls" : "scrolls"];
    own[id] = BSONObject{{"power", 100}};
    EXPECT_EQ(found(&Loot::getScroll), scrolls);
    EXPECT_EQ(found(&Loot::getItem), items);
  }
  // With the same scrolls finished, level 5 gave no items at all; at level 22 every item can come.
  player["buildings"]["barrackLv"] = 22;
  EXPECT_EQ(found(&Loot::getItem), "item3 item4 item6 ");
  player["Scrolls"].Clear();
  player["CompoundScrolls"].Clear();
  EXPECT_EQ(found(&Loot::getScroll), "");
}

TEST_F(LootTest, ModeAndStarsTellHowMany) {
  const struct {
    std::string_view mode;
    int star;
    // kPlayer's DoubleLoot ends at 1000 and that moment still counts: a target with one star gives
    // 4 at 1000 and 1 at 1001.
    Value time;
    std::set<size_t> counts;
  } cases[] = {{"campaign", 3, 5000, {6}}, {"arena", 3, 0, {3}},        {"", 1, 0, {1}},
               {"normal", 0, 0, {0}},      {"normal", 4, 0, {0}},       {"target", 1, 1000, {4}},
               {"target", 1, 1001, {1}},   {"normal", 2, 9999, {1, 2}}, {"normal", 2, 0, {4, 5}}};
  for (const auto& [mode, star, time, counts] : cases) {
    SCOPED_TRACE(std::string(mode) + std::to_string(star));
    Loot loot(player, time, random);
    // Scrolls and items share one set, so neither may give a count outside the expected ones, and
    // fifty rounds leave room for both of two possible counts to turn up.
    std::set<size_t> drawn;
    for (int n = 0; n < 50; ++n) {
      drawn.insert(loot.getScroll(mode, star).size());
      drawn.insert(loot.getItem(mode, star).size());
    }
    EXPECT_EQ(drawn, counts);
  }
}

TEST_F(LootTest, RewardsAreWorthWhatTheyShallBe) {
  Loot loot(player, 0, random);
  std::map<std::string, std::set<Value>> resources;
  std::set<Value> gems;
  // Only the type of a resource is left to chance: a set with a single amount means that each draw
  // of that type gave the same. For gems the amount itself varies.
  for (int n = 0; n < 1000; ++n) {
    BSONObject resource = loot.getRewardResource(1000);
    resources[resource["type"].text()].insert(resource["amount"].GetNumber());
    gems.insert(loot.getRewardGem(1000).at("amount").GetNumber());
  }
  EXPECT_EQ(resources,
            (std::map<std::string, std::set<Value>>{
                {"money", {1000}}, {"material", {1000}}, {"civilizationRes", {100}}, {"timeSand", {303}}}));
  EXPECT_EQ(gems, (std::set<Value>{1, 2, 3}));
  EXPECT_EQ(loot.getRewardGem(100)["amount"], 1);
}

// Whoever he is, and with the tables that the server gives out.
TEST(Loot, WhatIsFoundCanBeCredited) {
  for (const char* who : {"", "grown"}) {
    SCOPED_TRACE(who);
    RulesGame game(serverPlayer(who).Print());
    BSONObject rewards = game.i.loot().getScrollItems();
    EXPECT_EQ(rewards.Count(), 10);
    EXPECT_EQ(game.i.goods.grant(rewards, "test").Count(), 0);
  }
}

}  // namespace
