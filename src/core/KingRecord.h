// A player's king, as it lies in his data.
#pragma once

#include "core/ArmyBuffs.h"
#include "datatree/BSONObject.h"

BSONObject newKing();  // of who has none yet

// What his equipment adds to each type of units, in percent.
PerUnit<UnitBonus<Value>> kingUnitBuff(FieldView player);
