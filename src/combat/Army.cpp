/*
 * Turns stored units into the legions of a battle and puts a price on them. The constructor adds
 * one legion for each type that has units, then the borrowed one, and derives valid from their
 * totals. add() applies the buffs and changes raw attributes into percentages. The value methods
 * then compare what was there with what was lost, by prices that the buffs don't touch.
 */
#include "combat/Army.h"

#include "core/UnitPrices.h"

namespace {

// Grows ever more slowly and stays below 1: 100 gives 0.5, 300 gives 0.75. The attribute must not
// be negative, which add() sees to.
float fraction(float attribute) { return attribute / (attribute + 100); }
int share(Value attribute) { return toInt(roundEven(fraction(static_cast<float>(attribute)) * 100)); }

Value priceOf(FieldView unit) {
  return std::max<Value>(0, calculatePrice(unit["atk"].GetNumber(), unit["health"].GetNumber()));
}

}  // namespace

Value calcArmyValue(FieldView units) {
  Value value = 0;
  for (std::string_view type : kUnitTypes) {
    FieldView unit = units[type];
    // A negative number of units counts as none, and a missing type adds nothing.
    value = safeAdd(value, safeMultiply(priceOf(unit), std::max<Value>(0, unit["own"].GetNumber())));
  }
  return value;
}

Army::Army(FieldView units, const ArmyBuffs& buffs, const BattleSettings& settings, double strength) {
  for (size_t type = 0; type < kUnitTypes.size(); ++type)
    add(units[kUnitTypes[type]], type, buffs, settings, strength);
  FieldView borrowed = units["broArmy"];
  // An empty or unknown type isn't found, and no borrowed legion is added.
  auto type = std::ranges::find(kUnitTypes, borrowed["unitType"].str());
  if (type != kUnitTypes.end()) {
    // add() may leave out a legion that is too small; the span from here is then empty, and no
    // other legion gets marked.
    size_t before = count;
    add(borrowed, static_cast<size_t>(type - kUnitTypes.begin()), buffs, settings, strength);
    for (Legion& legion : legions().subspan(before)) legion.isBorrowed = true;
  }

  float totalAtk = 0, totalHealth = 0, accuracy = 0;
  for (const Legion& legion : legions()) {
    totalAtk += static_cast<float>(legion.own) * static_cast<float>(legion.atk);
    totalHealth += static_cast<float>(legion.own) * static_cast<float>(legion.health);
    // A plain mean over the legions, whatever their size. Without legions the loop doesn't run, so
    // count is never a zero divisor.
    accuracy += static_cast<float>(legion.atkAccuracy) / 100 / static_cast<float>(count);
  }
  float blows = accuracy * totalAtk;
  // One legion of 10 with attack 50, health 100 and accuracy 50 has 1000 health against 0.5 * 500
  // = 250 in blows, so valid is 4 * 0.39 = 1.56 divided by validRatioBase. Without blows the ratio
  // can't be formed, and 0.1 stands in.
  valid = blows > 0 ? totalHealth / blows * 0.39f / settings.validRatioBase : 0.1f;
}

void Army::add(FieldView unit, size_t type, const ArmyBuffs& buffs, const BattleSettings& settings,
               double strength) {
  Value own = roundEven(strength * static_cast<double>(unit["own"].GetNumber()));
  // Strength can shrink a legion to nothing: 4 units at 0.1 round to 0 and take no slot.
  if (own < 1) return;
  auto attribute = [&](std::string_view name, float buff) {
    return std::max<Value>(0, roundEven(static_cast<float>(unit[name].GetNumber()) * buff));
  };
  const UnitBonus<float>& bonus = buffs.types[type];
  // Up to one legion for each unit type and one borrowed come here, so all must have room for that
  // many.
  Legion& legion = all[count++];
  legion.type = type;
  legion.phase = unit["unitPhase"].GetNumber();
  legion.targets = &targetsOf(type, legion.phase);
  legion.own = own;
  legion.price = priceOf(unit);
  // The type's bonus and the army's buff are added to make one factor. Only attack and health have
  // a bonus by type.
  legion.atk = attribute("atk", bonus.atk + buffs.atk);
  // At least 1, so that a legion that takes part is never without health.
  legion.health = std::max<Value>(1, attribute("health", bonus.health + buffs.health));
  legion.atkSpeed = attribute("atkSpeed", buffs.atkSpeed);
  legion.atkCriticalTimes = attribute("atkCriticalTimes", buffs.atkCriticalTimes);
  legion.atkAccuracy = share(attribute("atkAccuracy", buffs.atkAccuracy));
  legion.atkSplash = share(attribute("atkSplash", buffs.atkSplash));
  legion.atkCriticalOdd = share(attribute("atkCriticalOdd", buffs.atkCriticalOdd));
  legion.miss = share(attribute("miss", buffs.miss));
  legion.morale = share(attribute("morale", buffs.morale));
  legion.rage = share(attribute("rage", buffs.rage));
  legion.united = share(attribute("united", buffs.united));
  float armor = fraction(static_cast<float>(attribute("armor", buffs.armor)));
  // A factor that falls as armour grows, kept to two decimals: armour 100 with an armorEffectMax
  // of 0.8 gives 1 - 0.8 * 0.5 = 0.6.
  legion.armor = static_cast<float>(roundEven((1 - settings.armorEffectMax * armor) * 100)) / 100;
}

Value Army::value() const {
  Value value = 0;
  for (const Legion& legion : legions()) value = safeAdd(value, safeMultiply(legion.own, legion.price));
  return value;
}

Value Army::lostValue() const {
  Value value = 0;
  for (const Legion& legion : legions()) value = safeAdd(value, safeMultiply(legion.lost, legion.price));
  return value;
}

float Army::lostPart() const {
  Value all = value();
  // An army without value counts as wholly lost, which also avoids dividing by zero.
  return all > 0 ? static_cast<float>(lostValue()) / static_cast<float>(all) : 1;
}
