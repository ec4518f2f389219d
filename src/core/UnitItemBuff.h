// What items add to the attack and the health of a player's units, for a day or a week. His own, or anybody's.
#pragma once

#include "core/ArmyBuffs.h"
#include "datatree/Field.h"

struct UnitItemBuff {
  Value percent = 0;
  Value left = 0;  // milliseconds, of the longest item that is still at work
};
// `attribute` is "Atk" or "Health".
UnitItemBuff getUnitItemBuff(FieldView player, FieldView gameSettings, std::string_view type,
                             std::string_view attribute, Value now);

PerUnit<UnitBonus<Value>> getUnitItemBuffs(FieldView player, FieldView gameSettings,
                                           Value now);  // in percent
