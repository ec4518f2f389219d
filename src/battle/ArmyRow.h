// Six types of units and how many there are of each.
#pragma once

#include "ui/IconAmount.h"

class ArmyRow : public Piece {
 public:
  ArmyRow(Parent parent, Place place, int columns);

  // The units are those that `units` has; `own` tells how many.
  void set(FieldView units, FieldView own);

 private:
  const int columns_;
  PerUnit<IconAmount*> types_{};
};
