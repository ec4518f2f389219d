#include "battle/ArmyRow.h"

ArmyRow::ArmyRow(Parent parent, Place place, int columns) : Piece(parent, place), columns_(columns) {
  for (IconAmount*& type : types_) type = &make<IconAmount>();
}

void ArmyRow::set(FieldView units, FieldView own) {
  const int rows = static_cast<int>(kUnitTypes.size()) / columns_;
  int n = 0;
  for (std::string_view type : kUnitTypes) {
    const Unit* unit = findUnit(type, units[type]["unitPhase"].GetNumber());
    IconAmount& shown = *types_[type];
    shown.show(unit);
    if (!unit) continue;
    shown.icon.set(unit->name);
    shown.set(own[type]["own"].GetNumber());
    shown.place(Place::inside().row(n / columns_, rows, 2).column(n % columns_, columns_, 4));
    ++n;
  }
}
