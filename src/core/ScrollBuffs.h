// The spells that strengthen an army for some hours, by their names in the section "buff".
#pragma once

#include "core/Strategies.h"

struct ScrollBuff {
  std::string_view name;
  BuffChange changes = {};    // by 30 %; none: it works in the rounds of a battle
  bool onlyAttacker = false;  // and beyond all limits
};

inline constexpr std::array<ScrollBuff, 14> kScrollBuffs{{
    {"EarthShake", {&ArmyBuffs::atkSplash}},
    {"IntrepidAssault", {&ArmyBuffs::atkCriticalOdd}},
    {"AgileRage", {&ArmyBuffs::atkSpeed}},
    {"BattleTrance", {&ArmyBuffs::atkAccuracy}},
    {"WarofGod", {&ArmyBuffs::atk}},
    {"FanaticsArmor", {&ArmyBuffs::armor}},
    {"WinterComing", {&ArmyBuffs::atkSpeed, BuffChange::enemy}},
    {"FogofWar", {&ArmyBuffs::atkAccuracy, BuffChange::enemy}},
    {"PrimalRoar", {&ArmyBuffs::atk, BuffChange::enemy}},
    {"ShadowofFear", {&ArmyBuffs::armor, BuffChange::enemy}},
    {"LunaBlessing", {&ArmyBuffs::atk}, true},
    {"SonofSun", {&ArmyBuffs::atk}, true},
    {"VengefulSpirit"},
    {"RequiemofSouls"},
}};
