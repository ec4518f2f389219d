// What players do day by day, a row for each: whatever a level opens has one.
#pragma once

#include "tests/shared/PlayedGame.h"

struct Habit {
  std::string_view name;
  // Does it once, as the player himself would. False: there was nothing to do.
  bool (*act)(PlayedGame& game);
  int most = 1;  // in a visit
};
std::span<const Habit> allHabits();

// So many seconds go by while he looks on.
void rest(PlayedGame& game, int seconds);
