/*
 * Turns scroll power into qualities, counted from 1 in the order of their table, and into stars,
 * and adds up what scrolls give a unit.
 */
#include "core/ScrollPower.h"

#include "core/ScrollKind.h"

int scrollPowerToQuality(Value power) {
  for (size_t n = 0; n < kScrollQualities.size(); ++n)
    if (power <= kScrollQualities[n].most) return static_cast<int>(n) + 1;
  return static_cast<int>(kScrollQualities.size());
}

int scrollPowerToStar(Value power) {
  int quality = scrollPowerToQuality(power);
  // If the quality below ends at 20 and the step is 4, a power of 29 gives (29 - 20) / 4 = 2
  // stars.
  Value below = quality == 1 ? 0 : kScrollQualities[static_cast<size_t>(quality) - 2].most;
  return static_cast<int>(std::clamp<Value>((power - below) / qualityOf(power).step, 0, 5));
}

// At the highest power of a quality it is already that of the next one.
int getScrollPowerInc(Value power) {
  return power > kScrollQualities.back().most ? 0 : qualityOf(power + 1).step;
}

int getUnitStarByPercent(float part) {
  constexpr float kShares[] = {0.1f, 0.3f, 0.5f, 0.8f};
  // A part of 0.5 reaches three of the shares and gives 4; the result lies between 1 and 5.
  return 1 + static_cast<int>(std::ranges::count_if(kShares, [=](float share) { return part >= share; }));
}

UnitPower powerOf(std::string_view unit, FieldView tables, FieldView owner) {
  UnitPower sum;
  eachScroll(tables, [&](const ScrollKind& kind, const std::string& id, FieldView row) {
    if (row["unlockUnit"] != unit) return;
    sum.power += owner[kind.section][id]["power"].GetNumber();
    // Counted for scrolls that the owner lacks too: with one of two, at 40, he has 40 of 200.
    sum.max += 100;
  });
  return sum;
}

void strengthen(Field unitType, FieldView row, Value times) {
  // A negative `times` takes away, but not below 0: 10 with 5 times -3 ends at 0.
  for (std::string_view stat : kScrollAttributes)
    if (Value each = row[stat].GetNumber())
      unitType[stat] = std::max<Value>(0, safeAdd(unitType[stat].GetNumber(), safeMultiply(each, times)));
}
