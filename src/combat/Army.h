// One side of a battle, ready to fight: its units with all their bonuses, and what it loses.
#pragma once

#include "combat/BattleSettings.h"
#include "combat/Targets.h"
#include "core/ArmyBuffs.h"

// All units of one type. Those that the player's brotherhood has lent him are a legion of their own.
struct Legion {
  size_t type = 0;  // its place in kUnitTypes
  Value phase = 0;
  bool isBorrowed = false;
  Value own = 0, lost = 0;  // units
  Value price = 0;          // of one, as are the following
  Value atk = 0, health = 1;
  Value atkSpeed = 0, atkCriticalTimes = 0;
  // Shares of 100 to which the attributes come, the more slowly the higher they are.
  int atkAccuracy = 0, atkSplash = 0, atkCriticalOdd = 0, miss = 0, morale = 0, rage = 0, united = 0;
  float armor = 1;  // the part of a blow that gets through
  const Targets* targets = nullptr;

  Value left() const { return own - lost; }

  // In a round.
  Value damage = 0;  // what has not killed anybody yet stays for the next one
  bool dodges = false;
  int returns = 0;  // how many times it gives back what it takes
};

struct Army {
  Army() = default;
  // `units` is that section of a player's data; `strength` is the part of them that stands.
  Army(FieldView units, const ArmyBuffs& buffs, const BattleSettings& settings, double strength = 1);

  std::span<Legion> legions() { return {all.data(), count}; }
  std::span<const Legion> legions() const { return {all.data(), count}; }
  Value value() const;
  Value lostValue() const;
  float lostPart() const;  // of its value; all, if it has none

  std::array<Legion, kUnitTypes.size() + 1> all{};
  size_t count = 0;
  float valid = 0;  // how well its blows land, for its size
  // Spells that give back damage.
  bool isVengefulSpirit = false, isRequiemofSouls = false;

 private:
  void add(FieldView unit, size_t type, const ArmyBuffs& buffs, const BattleSettings& settings,
           double strength);
};

// What all units of a player are worth, at the price that follows from what they can do.
Value calcArmyValue(FieldView units);
