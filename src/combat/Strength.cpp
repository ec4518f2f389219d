/*
 * Sums up an army over kUnitTypes: attack as it stands, health raised by armor.
 */
#include "combat/Strength.h"

#include "core/Units.h"

Strength strengthOf(FieldView units) {
  Strength all;
  float def = 0;
  for (std::string_view type : kUnitTypes) {
    FieldView unit = units[type];
    Value own = unit["own"].GetNumber();
    auto armor = static_cast<float>(std::max<Value>(0, unit["armor"].GetNumber()));
    all.atk = safeAdd(all.atk, safeMultiply(own, unit["atk"].GetNumber()));
    // Armor 100 gives 100 / 200 + 1 = 1.5, so 10 units with 20 health count 300.
    def += static_cast<float>(safeMultiply(own, unit["health"].GetNumber())) * (armor / (armor + 100) + 1);
  }
  all.def = truncWhole(def);
  return all;
}
