// What one side's bonuses make of its units in a battle: a factor for each attribute, and what a type of units
// has on top of the factors for attack and health.
#pragma once

#include "core/Units.h"

// In fractions, or in percent.
template <class T>
struct UnitBonus {
  T health{}, atk{};
};

struct ArmyBuffs {
  float atk = 1, def = 1, armor = 1, health = 1, atkSpeed = 1, atkAccuracy = 1, atkSplash = 1,
        atkCriticalOdd = 1, atkCriticalTimes = 1, miss = 1, morale = 1, rage = 1, united = 1;
  PerUnit<UnitBonus<float>> types{};
};

// The attributes, as a unit's record names them.
struct UnitAttribute {
  std::string_view name;
  float ArmyBuffs::*buff;
  std::string_view title() const { return name == "atkCriticalOdd" ? "atkCritical" : name; }  // its text key
};

inline constexpr std::array<UnitAttribute, 13> kUnitAttributes{{
    {"atk", &ArmyBuffs::atk},
    {"def", &ArmyBuffs::def},
    {"armor", &ArmyBuffs::armor},
    {"health", &ArmyBuffs::health},
    {"atkSpeed", &ArmyBuffs::atkSpeed},
    {"atkAccuracy", &ArmyBuffs::atkAccuracy},
    {"atkSplash", &ArmyBuffs::atkSplash},
    {"atkCriticalOdd", &ArmyBuffs::atkCriticalOdd},
    {"atkCriticalTimes", &ArmyBuffs::atkCriticalTimes},
    {"miss", &ArmyBuffs::miss},
    {"morale", &ArmyBuffs::morale},
    {"rage", &ArmyBuffs::rage},
    {"united", &ArmyBuffs::united},
}};

// For the log: a line for each.
std::string printBuff(const ArmyBuffs& buffs, std::string_view username);
