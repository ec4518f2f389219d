/*
 * Adds up the slots open at the palace and VIP levels, and lists the later levels that bring more.
 */
#include "core/Slots.h"

#include "core/ByLevel.h"

namespace {
constexpr int kLastLevel = 10;
}

Slots::Slots(FieldView condition, Value palaceLv, Value vipLv) {
  add(condition, "th", SlotLevel::palace, palaceLv);
  add(condition, "v", SlotLevel::vip, vipLv);
}

void Slots::add(FieldView condition, std::string_view prefix, SlotLevel::By by, Value level) {
  int at = toInt(std::max<Value>(1, level));
  Value most = std::max<Value>(0, byLevel(condition, prefix, at).GetNumber());
  open = safeAdd(open, most);
  while (++at <= kLastLevel) {
    Value count = byLevel(condition, prefix, at).GetNumber();
    // Counts of 2, 2 and 3 at levels 5, 6 and 7 list only 7.
    if (count > most) next.push_back({by, at});
    most = std::max(most, count);
  }
}
