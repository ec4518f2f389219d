// Finding opponents, attacking them, and what comes of it.
#pragma once

#include "combat/Encounter.h"
#include "combat/Estimates.h"
#include "core/Feature.h"

class BattleRules : public Feature {
 public:
  explicit BattleRules(DataEngine& i);

  // The player's first battle is fought here and not by the server, and he wins it. Its report is the newest of
  // his attacks. False: there is no such opponent.
  bool fightFirst(std::string_view id);

  // What an attack with so many stars would bring. Nothing for an unknown opponent.
  BattleLoot loot(const BattleMode& mode, std::string_view id, int stars = 3) const;
  BattleHonor honor(const BattleMode& mode, std::string_view id, int stars = 3) const;

 private:
  Encounter meet(const BattleMode& mode, std::string_view id) const;
};
