// What the server's commands make of an arena.
#include "worldmap/ArenaPatches.h"

#include <gtest/gtest.h>

#include "datatree/BSONObject.h"
#include "worldmap/ArenaTroops.h"

namespace {

// Rows that change nothing compare the whole arena with this text, so it has to be written just as
// Print gives it, without blanks.
constexpr const char* kArena =
    R"({"ctl":{"version":3},"cities":{"A":{"memo":"old","resLeft":5,"marchData":{"m1":{}},"list":[1]}}})";

// A text that holds JSON is stored as the object or list it describes, even when its quotes are
// escaped once more. Other text stays text. A path that goes too deep sets a missing field, so
// hint.deep makes hint 5, but it leaves a plain value such as memo alone. Orders outside the
// cities, for a place without a record or with an unknown word change nothing.
TEST(ArenaPatchesTest, EachCommandDoesWhatItSays) {
  struct {
    const char *cmd, *key;
    FieldContent value;
    const char *path, *after;  // what then lies there; none: nothing has changed
  } cases[] = {
      {"set", "cities.A.memo", "new", "memo", R"("new")"},
      {"set", "cities.A.hint", "new", "hint", R"("new")"},
      {"set", "cities.A.resLeft", 1'800'000'000'000, "resLeft", "1800000000000"},
      {"set", "cities.A.memo", R"({"uuid":"u","name":"\\\"x\\\""})", "memo",
       R"({"uuid":"u","name":"\"x\""})"},
      {"set", "cities.A.memo", R"({\\\"uuid\\\":\\\"u\\\"})", "memo", R"({"uuid":"u"})"},
      {"set", "cities.A.memo", "<color=#FF0000>", "memo", R"("<color=#FF0000>")"},
      {"set", "cities.A.hint.deep", 5, "hint", "5"},
      {"set", "cities.A.memo.deep", 5},
      {"set", "ctl", 5},
      {"set", "nowhere.A", 5},
      {"arrayAdd", "cities.A.list", "[1,2]", "list", "[1,[1,2]]"},
      {"arrayAdd", "cities.B.list", 2},
      {"remove", "cities.A.marchData", "m1", "marchData", "{}"},
      {"remove", "cities.B.marchData", "m1"},
      {"arrayRemove", "cities.A.list", 1},
      {"dance", "cities.A.list", 1},
      {"", "", 1},
  };
  for (const auto& one : cases) {
    SCOPED_TRACE(std::string(one.cmd) + " " + one.key);
    // Each row starts from a fresh arena, so no order builds on an earlier one.
    BSONObject arena(kArena), updates = BSONObject::arr();
    updates.Add(BSONObject{{"cmd", one.cmd}, {"key", one.key}, {"value", one.value}});
    handleUpdates(arena, updates);
    if (one.path)
      EXPECT_EQ(arena["cities"]["A"][one.path].Print(), one.after);
    else
      EXPECT_EQ(arena.Print(), kArena);
  }
}

TEST(ArenaPatchesTest, WhatMakesNoSenseHoldsNothingUp) {
  BSONObject arena(kArena), record{{"a", 1}};
  // The broken entries stand before a good one, which has to be carried out all the same.
  BSONObject updates = BSONObject::arr(
      {BSONObject{{"cmd", "set"}, {"key", "cities.A.memo"}, {"value", record}},
       BSONObject{{"cmd", "set"}, {"key", "cities.A.memo"}, {"value", "{1"}}, 5, BSONObject::obj(),
       BSONObject{{"cmd", "set"}, {"key", "cities.A.resLeft"}, {"value", 7}}});
  EXPECT_EQ(handleUpdates(arena, updates), std::set<std::string>{"A"});
  EXPECT_EQ(arena["cities"]["A"]["resLeft"], 7);
}

TEST(ArenaTroopsTest, TroopsAreBookedOnce) {
  BSONObject arena(R"({"player":{"cities":{"A":{"deployData":{"units":{"Archer":{"own":3}}}}}}})");
  BSONObject march(R"({"umid":"m","sourceCity":"camp","targetCity":"A","units":{"Archer":{"own":5}}})");
  // What leaves the camp stands at its target at once: 3 + 5 = 8.
  EXPECT_EQ(addRTSMarchData(arena, march), "A");
  EXPECT_EQ(getPlayerCityTroops(arena, "A")["units"]["Archer"]["own"], 8);

  march["sourceCity"] = "A";
  march["targetCity"] = "B";  // of which there is no record yet
  // The same march is told twice under one umid and taken off A once: 8 - 5 = 3.
  for (int times = 0; times < 2; ++times) addRTSMarchData(arena, march);
  EXPECT_EQ(getPlayerCityTroops(arena, "A")["units"]["Archer"]["own"], 3);
  EXPECT_EQ(arena["player"]["cities"]["B"]["marchData"].Count(), 1);
  EXPECT_EQ(getPlayerDeployableCities(arena), std::vector<std::string>{"A"});
  // A new umid is a new march. It takes 5 where 3 are left, and A is no longer a place to send
  // from.
  march["umid"] = "n";
  addRTSMarchData(arena, march);
  EXPECT_TRUE(getPlayerDeployableCities(arena).empty());
}

}  // namespace
