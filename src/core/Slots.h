// Slots that open with the levels of the palace and of VIP: those of the king, and those of his chests.
//
//   Slots slots(i.d.db["gameSettings"]["dailyChestControl"]["slotUnlockCondition"], palaceLv, vipLv);
//   for (const SlotLevel& next : slots.next) ...  // "Palace Lv. 7", "VIP Lv. 4"
#pragma once

#include "datatree/Field.h"
#include "std.h"

// A level that brings more slots.
struct SlotLevel {
  enum By { palace, vip } by;
  int level;

  bool operator==(const SlotLevel&) const = default;
};

struct Slots {
  // `condition` tells how many there are at each level: {"th1": 2, ... "v1": 0, ...}. A level below 1 counts as 1.
  Slots(FieldView condition, Value palaceLv, Value vipLv);

  Value open = 0;
  std::vector<SlotLevel> next;  // those of the palace first, each from the lowest on

 private:
  void add(FieldView condition, std::string_view prefix, SlotLevel::By by, Value level);
};
