/*
 * Walks through the scrolls and turns the used copies of those not yet converted into one power,
 * which is also added to that of the unit type. Either of the fields scrollUpgraded and power
 * marks a scroll as done, so a second run passes it over.
 */
#include "core/InventoryUpgrade.h"

#include "core/ScrollKind.h"
#include "core/ScrollPower.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

constexpr int kHighest = 5, kMostUsed = 5;
// Their copies of higher levels are kept.
constexpr std::string_view kKept[] = {"scroll39", "scroll40", "scroll41", "compoundScroll12",
                                      "compoundScroll13"};

std::string field(int level, std::string_view what) { return "lv" + std::to_string(level).append(what); }

// Copies of higher levels count as used, and their units are that much stronger.
void useCopies(Field scroll, FieldView row, Field unitType) {
  // Copies of level 1 stay as they are. With 3 copies of level 2 and 4 used, the unit is
  // strengthened by 3 * 2 = 6, used stops at the cap of 5, and no copies are left.
  for (int level = 2; level <= kHighest; ++level) {
    Value copies = scroll[field(level, "Count")].GetNumber(), used = scroll[field(level, "Used")].GetNumber();
    strengthen(unitType, row, safeMultiply(copies, level));
    scroll[field(level, "Used")] = std::min<Value>(safeAdd(used, copies), kMostUsed);
    scroll[field(level, "Count")] = 0;
  }
}

}  // namespace

void inventoryUpgrade(DataEngine& i) {
  bool isAnyOld = false;
  eachScroll(i.d.db, [&](const ScrollKind& kind, const std::string& id, FieldView row) {
    Field scroll = i.d.db[kind.section][id];
    Field unitType = i.d.db["units"][i.d.db["Units"][row["unlockUnit"].str()]["unitType"].str()];
    if (!scroll || !unitType || scroll.HasField("scrollUpgraded") || scroll.HasField("power")) return;
    if (std::ranges::find(kKept, id) == std::end(kKept)) useCopies(scroll, row, unitType);
    Value power = 0;
    // This must follow useCopies, which may raise the used counts. Two used of level 1 and one of
    // level 3 give 2 * 2 + 1 * 4 = 8.
    for (int level = 1; level <= kHighest; ++level)
      power = safeAdd(power, safeMultiply(scroll[field(level, "Used")].GetNumber(), level + 1));
    scroll["scrollUpgraded"] = true;
    scroll["power"] = power;
    scroll["activating"] = false;
    scroll["activatingUntil"] = 0;
    unitType["power"] = safeAdd(unitType["power"].GetNumber(), power);
    i.sync.setPath(scroll.path());
    isAnyOld = true;
  });
  if (isAnyOld) i.sync.setUnits();
}
