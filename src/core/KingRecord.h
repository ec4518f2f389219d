// A player's king, as it lies in his data.
#pragma once

#include "core/ArmyBuffs.h"
#include "datatree/BSONObject.h"

BSONObject newKing();       // of who has none yet
BSONObject newAdvantage();  // a policy or a piece of equipment, as everybody has it at first

// What his equipment adds to each type of units, in percent.
PerUnit<UnitBonus<Value>> kingUnitBuff(FieldView player);
