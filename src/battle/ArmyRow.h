// Six types of units and how many there are of each.
#pragma once

#include "core/Units.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"

class ArmyRow : public Piece {
 public:
  ArmyRow(Parent parent, Place place, int columns);

  // The units are those that `units` has; `own` tells how many.
  void set(FieldView units, FieldView own);

 private:
  const int columns_;
  PerUnit<IconAmount*> types_{};
};
