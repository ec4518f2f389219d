// A battle: two ready armies, and the rounds in which they strike each other in turn. They can fight as often
// as one likes; who wins is in the draws.
//
//   Battle battle{.attacker = ..., .defender = ..., .settings = settings};
//   Battle::Result result = battle.fight(random);
#pragma once

#include "combat/Army.h"
#include "core/ArmyBonuses.h"
#include "engine/Random.h"

struct Battle {
  Army attacker, defender;
  BattleSettings settings;
  BothArmyBuffs buffs = {};  // that are in the armies; for reports

  struct Result {
    Army attacker, defender;  // with what they have lost
    int stars = 0;            // of the attacker's victory; 0: he has lost
  };
  // Called after each round.
  using Watch = std::function<void(int round, const Army& attacker, const Army& defender)>;

  Result fight(Random& random, const Watch& watch = nullptr) const;
};
