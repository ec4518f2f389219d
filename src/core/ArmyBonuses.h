// The bonuses of a battle's two sides as arithmetic: what each brings, and what that makes of both armies.
//
//   auto [ours, theirs] = armyBuffs(attacker, defender, i.bm.attackerBonuses());
#pragma once

#include "core/ScrollBuffs.h"

struct ArmyBonuses {
  std::array<int, kStrategies.size()> strategies{};     // the effect in percent of each that is in force
  std::array<bool, kScrollBuffs.size()> scrollBuffs{};  // which are in force
  PerUnit<UnitBonus<Value>> items{};                    // in percent
};

// What only the player who attacks has.
struct AttackerBonuses {
  float council = 0;                           // for both sides
  PerUnit<UnitBonus<Value>> cities{}, king{};  // in percent
};

struct BothArmyBuffs {
  ArmyBuffs attacker, defender;
};
BothArmyBuffs armyBuffs(const ArmyBonuses& attacker, const ArmyBonuses& defender, const AttackerBonuses& own);
