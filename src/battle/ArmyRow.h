// The types of units that an army has, and how many there are of each.
#pragma once

#include "core/Units.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"

class ArmyRow : public Piece {
 public:
  ArmyRow(Parent parent, Place place);

  void set(FieldView units);

 private:
  PerUnit<IconAmount*> types_{};
};
