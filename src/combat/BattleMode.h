// The kinds of battles, and in what they differ. What only the game needs of a kind (its title, its price, what
// it counts for) is in tables of later folders, by the same name.
#pragma once

#include "net/Services.h"

struct BattleMode {
  enum Loot {
    none,
    share,      // of what the opponent holds
    ownArmy,    // by what the attacker's army is worth
    theirArmy,  // by what the opponent's is worth
  };

  std::string_view name;
  bool honor = false;
  Loot loot = none;
  bool findsThings = false;                          // scrolls and items
  std::string_view experience = {};                  // the setting that multiplies it
  std::string_view extraRoundMin = "extraRoundMin";  // how much an attacker loses at least
  const Service* upload = nullptr;                   // takes a result that the game has computed
};

namespace battle {
// clang-format off
inline constexpr BattleMode
    normal    {"normal",     true,  BattleMode::share,     true,  {}, "extraRoundMin", &service::updateBattleResult},
    target    {"target",     true,  BattleMode::share,     true},
    broWar    {"broWar",     true,  BattleMode::ownArmy,   true,  {}, "extraRoundMin", &service::updateBrotherhoodBattleResult},
    campaign  {"campaign",   false, BattleMode::theirArmy, true,  "AI_EXP_TIMES"},
    arena     {"arena",      false, BattleMode::none,      false, {}, "extraRoundMin", &service::updateArenaBattleResult},
    expedition{"expedition", false, BattleMode::none,      false, {}, "expeditionExtraRoundMin"},
    worldWar  {"worldWar"},
    worldMap  {"worldMap"};
// clang-format on
}  // namespace battle
