/*
 * Shows an icon and a number for each type of unit that the army has, in two columns.
 */
#include "battle/ArmyRow.h"

ArmyRow::ArmyRow(Parent parent, Place place) : Piece(parent, place) {
  for (IconAmount*& type : types_) type = &make<IconAmount>();
}

void ArmyRow::set(FieldView units) {
  constexpr int kColumns = 2, kRows = static_cast<int>(kUnitTypes.size()) / kColumns;
  int n = 0;
  for (std::string_view type : kUnitTypes) {
    const Unit* unit = findUnit(type, units[type]["unitPhase"].GetNumber());
    IconAmount& shown = *types_[type];
    shown.show(unit);
    if (!unit) continue;
    shown.icon.set(unit->name);
    shown.set(units[type]["own"].GetNumber());
    // n counts shown types only, so a missing one leaves no gap: the fourth has n = 3, row 1,
    // column 1.
    shown.place(Place::inside().row(n / kColumns, kRows, 2).column(n % kColumns, kColumns, 4));
    ++n;
  }
}
