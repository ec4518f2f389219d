/*
 * Finds a battle mode by exact name, worldMap excepted; an unknown name gives nullptr.
 */
#include "combat/BattleMode.h"

const BattleMode* findBattleMode(std::string_view name) {
  using namespace battle;
  for (const BattleMode* mode : {&normal, &target, &broWar, &campaign, &arena, &expedition, &worldWar})
    if (mode->name == name) return mode;
  return nullptr;
}
