/*
 * Checks how many slots are open for given palace and VIP levels, and which later levels open
 * more. The open count is the palace entry plus the VIP entry, and next lists the levels where
 * either entry grows.
 */
#include "core/Slots.h"

#include <gtest/gtest.h>

#include "datatree/BSONObject.h"

namespace {

using enum SlotLevel::By;

TEST(SlotsTest, OpenWithTheLevelsOfPalaceAndVIP) {
  const BSONObject usual(R"({"th1":2,"th2":2,"th3":2,"th4":2,"th5":2,"th6":2,"th7":3,"th8":3,"th9":5,"th10":5,
                             "v1":0,"v2":0,"v3":0,"v4":1,"v5":1,"v6":1,"v7":2,"v8":2,"v9":2,"v10":3})");
  // A level that brings less, or that is missing, is none to wait for.
  const BSONObject odd(R"({"th1":3,"th2":1,"th4":3,"th5":4,"v1":-2,"v2":0})");
  struct Case {
    const BSONObject& condition;
    Value palaceLv, vipLv, open;
    std::vector<SlotLevel> next;
  };
  // Palace 7 with VIP 4 gives 3 + 1 = 4. Levels 0 and -1 count as the lowest, giving 2 + 0. In
  // odd, the -2 of v1 takes nothing from the 3 of th1, and th4 is passed over because it brings no
  // more than 3.
  const Case cases[] = {
      {usual, 5, 1, 2, {{palace, 7}, {palace, 9}, {vip, 4}, {vip, 7}, {vip, 10}}},
      {usual, 7, 4, 4, {{palace, 9}, {vip, 7}, {vip, 10}}},
      {usual, 0, -1, 2, {{palace, 7}, {palace, 9}, {vip, 4}, {vip, 7}, {vip, 10}}},
      {usual, 10, 10, 8, {}},
      {odd, 1, 1, 3, {{palace, 5}}},
      {BSONObject(), 5, 5, 0, {}},
  };
  for (const Case& c : cases) {
    Slots slots(c.condition, c.palaceLv, c.vipLv);
    EXPECT_EQ(slots.open, c.open) << c.palaceLv;
    EXPECT_EQ(slots.next, c.next) << c.palaceLv;
  }
}

}  // namespace
