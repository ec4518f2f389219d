/*
 * Takes a battle's losses off the stored unit counts; the versions for a `DataEngine` apply those
 * for `units` to the player's own data.
 */
#include "core/Losses.h"

#include "core/Sync.h"
#include "core/Units.h"
#include "storage/Database.h"

namespace {

Value without(FieldView own, Value lost) {
  // A negative loss counts as none, and nothing falls below zero: 5 less 8 leaves 0.
  return std::max<Value>(0, own.GetNumber() - std::max<Value>(0, lost));
}

}  // namespace

void loseUnits(Field units, FieldView lost) {
  for (std::string_view type : kUnitTypes)
    if (Field unit = units[type]) unit["own"] = without(unit["own"], lost[type].GetNumber());
}

void loseBorrowedUnits(Field units, FieldView lost) {
  Field army = units["broArmy"];
  if (!army["own"]) return;
  Value sum = 0;
  for (FieldView number : lost) {
    sum = safeAdd(sum, number.GetNumber());
    if (lost.IsArray()) break;
  }
  army["own"] = without(army["own"], sum);
  // An emptied record has no `own`, so the next call returns early.
  if (army["own"] == 0) army.Set(DataTree::obj());
}

void loseUnits(DataEngine& i, FieldView lost) {
  loseUnits(i.d.db["units"], lost);
  i.units.updateCurrentPopulation();
  i.sync.setUnits();
}

void loseBorrowedUnits(DataEngine& i, FieldView lost) { loseBorrowedUnits(i.d.db["units"], lost); }
