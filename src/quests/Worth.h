// What the player's deeds count for: a goal of the day, and points in the missions. Who brings a new deed adds its
// row here.
#pragma once

#include "core/Deeds.h"

struct Worth {
  enum How {
    adds,  // as many as were done
    sets,  // it is reached, however many there were
  };

  Deed deed;
  std::string_view dailyTask = {};
  How how = adds;
  // The setting below "missionControl" with the points of one; "#" is what it was done to.
  std::string_view points = {};
  bool isPrice = false;  // the setting says how much of it is worth a point
};

// "task8" is missing: it asks whether the player is in a brotherhood.
inline constexpr std::array kWorths{
    Worth{deed::trainUnits, "task1"},
    Worth{deed::activateScroll, "task2"},
    Worth{deed::matchRequest, "task3"},
    Worth{.deed = deed::matchBattle, .points = "battle.pvp"},
    Worth{deed::campaignBattle, "task4", Worth::adds, "battle.pve"},
    Worth{deed::arenaBattle, "task5"},
    Worth{deed::deploy, "task6"},
    Worth{deed::expeditionBattle, "task7"},
    Worth{deed::earnBroCoins, "task9"},
    Worth{deed::borrowUnits, "task10", Worth::sets},
    Worth{deed::chatBrotherhood, "task11", Worth::sets},
    Worth{deed::chatWorld, "task12", Worth::sets},
    Worth{deed::payRespect, "task13", Worth::sets},
    Worth{deed::trainSpies, "task14"},
    Worth{deed::shield, "task15", Worth::sets},
    Worth{deed::betGold, "task16", Worth::sets, "bet.gold"},
    Worth{deed::betGem, "task17", Worth::sets, "bet.gem"},
    Worth{deed::print, "task18", Worth::sets},
    Worth{deed::targetBattle, "task19", Worth::sets},
    Worth{.deed = deed::donate, .points = "donate.#", .isPrice = true},
};
