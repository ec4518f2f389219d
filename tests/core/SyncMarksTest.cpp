/*
 * Follows marks through a refused heartbeat: they are set, taken for sending, set anew meanwhile,
 * and put back. Putting back must merge with the newer marks rather than replace them.
 */
#include "core/SyncMarks.h"

#include <gtest/gtest.h>

namespace {

TEST(SyncMarks, WhatTheServerRefusedGoesAgainWithWhatHasComeSince) {
  XSONObject db(
      R"({"playerInfo":{"militaryReduce":5},"scrolls":{"upgrading":false,"scroll1":{},"scroll2":{}},"tasks":{}})");
  SyncMarks marks(db);
  marks.setBuilding();
  marks.setScroll("scroll1");
  marks.setBrotherhoodScroll(5, 3, 2);
  marks.setBrotherhoodScroll(5, 3, 2);
  marks.setBrotherhoodItem(1, 1);
  auto sent = marks.take();
  EXPECT_EQ(marks.marked(), SyncMarks::Marks());

  marks.setUnits();
  // Marking the units also clears this field in the player's data.
  EXPECT_EQ(db["playerInfo"]["militaryReduce"], 0);
  marks.setBuilding();
  marks.setScroll("scroll2");
  marks.setBrotherhoodScroll(5, 3, -1);
  marks.putBack(sent);
  EXPECT_EQ(marks.marked().refreshKeys, (std::set<std::string_view>{"Buildings", "Units"}));
  EXPECT_EQ(marks.marked().entries.at("scrolls").size(), 2u);
  // Counts are differences, so they add up across the refusal: 2 + 2 taken, then -1, makes 3.
  EXPECT_EQ(marks.marked().brotherhoodCounts.Print(),
            R"({"scrolls":{"scroll5":{"lv3Count":3}},"items":{"item1":{"count":1}}})");

  marks.take();
  marks.fullHeartbeat();
  EXPECT_EQ(marks.marked().refreshKeys.size(), 8u);
  // Even a plain flag among the scroll records gets an entry in a full heartbeat.
  EXPECT_TRUE(marks.marked().entries.at("scrolls").contains("upgrading"));
  // Each key that can be marked is in the table.
  for (std::string_view key : marks.marked().refreshKeys)
    EXPECT_TRUE(std::ranges::any_of(kSyncMarks, [&](const SyncMark& mark) { return mark.refreshKey == key; }))
        << key;
}

}  // namespace
