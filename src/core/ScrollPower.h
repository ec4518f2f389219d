// How strong a scroll has made its unit type. Each activation raises the scroll's power and strengthens the
// units for good. The higher its quality, the more it adds, and the more it takes:
//
//   Cost copies{{good::scroll, id, qualityOf(power).copies}};
#pragma once

#include "datatree/Field.h"
#include "std.h"

struct ScrollQuality {
  Value most;         // the highest power of this quality
  int step;           // what an activation adds to the power; a star stands for as much
  int copies, items;  // of the scroll, and of each of its two items, that an activation takes
  int factor;         // for its money and its time sand
};

// From the least to the best. From a power of 100 on, nothing makes a scroll stronger.
inline constexpr std::array<ScrollQuality, 5> kScrollQualities{
    {{10, 2, 1, 1, 1}, {25, 3, 3, 3, 4}, {45, 4, 10, 6, 9}, {70, 5, 30, 10, 16}, {99, 6, 100, 15, 25}}};

int scrollPowerToQuality(Value power);  // 1 to 5
int scrollPowerToStar(Value power);     // 0 to 5
int getScrollPowerInc(Value power);     // what the next activation adds; 0: there is none
inline const ScrollQuality& qualityOf(Value power) {
  return kScrollQualities[static_cast<size_t>(scrollPowerToQuality(power)) - 1];
}

// What all scrolls of a unit have together, and could have. `owner` has the scrolls: the player's tree, or the
// record of his brotherhood.
struct UnitPower {
  Value power = 0, max = 0;
  float part() const { return safeDivide(static_cast<float>(power), static_cast<float>(max)); }
};
UnitPower powerOf(std::string_view unit, FieldView tables, FieldView owner);
int getUnitStarByPercent(float part);  // 1 to 5

// What a scroll can add to.
inline constexpr std::array<std::string_view, 12> kScrollAttributes{
    "health",           "atk",  "atkSpeed", "atkAccuracy", "atkSplash", "atkCriticalOdd",
    "atkCriticalTimes", "miss", "armor",    "morale",      "rage",      "united"};
// Adds to the record of a unit type, so many times, what the scroll of that row gives.
void strengthen(Field unitType, FieldView row, Value times);
