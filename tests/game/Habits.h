// What players do day by day, a row for each: whatever a level opens has one.
#pragma once

#include "army/Training.h"
#include "tests/shared/PlayedGame.h"

struct Habit {
  std::string_view name;
  // Does it once, by the rules that the panels ask. False: there was nothing to do.
  bool (*act)(PlayedGame& game);
  int most = 1;               // in a visit
  bool isLeftBehind = false;  // goes on while he is away, so he begins it again before he leaves
};
// In this order: who collects first has more to spend.
extern const std::vector<Habit> kHabitsAtHome, kHabitsWithOthers;
const std::vector<Habit>& allHabits();

// --- For those who write habits
void rest(PlayedGame& game, int seconds);  // he looks on meanwhile
bool waits(PlayedGame& game);              // until what he has asked for is here
// As many of each type, for half of what he has.
bool trainArmy(PlayedGame& game, const TrainedArmy& army);

template <class Things, class Act>
bool any(const Things& things, Act act) {
  return std::ranges::any_of(things, act);
}
