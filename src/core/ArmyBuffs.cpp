/*
 * Writes a side's final factors as text: first the one for each attribute, then health and attack
 * for each type of units.
 */
#include "core/ArmyBuffs.h"

#include <iomanip>

std::string printBuff(const ArmyBuffs& buffs, std::string_view username) {
  std::ostringstream text;
  // Significant digits, not decimals: 1.234567 is written in full, where the default of 6 would
  // round it.
  text << std::setprecision(7);
  auto line = [&](std::string_view name, std::string_view what, float value) {
    text << "BUFF FINAL " << username << ' ' << name << what << "Buff " << value << '\n';
  };
  for (const UnitAttribute& attribute : kUnitAttributes) line(attribute.name, "", buffs.*attribute.buff);
  for (size_t type = 0; type < kUnitTypes.size(); ++type) {
    line(kUnitTypes[type], "Health", buffs.types[type].health);
    line(kUnitTypes[type], "Atk", buffs.types[type].atk);
  }
  return text.str();
}
