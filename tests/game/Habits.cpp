#include "tests/game/Habits.h"

#include "core/Shell.h"

void rest(PlayedGame& game, int seconds) {
  for (; seconds > 0; --seconds) {
    game.platform.frame(1);
    game.hand.settle();
  }
}

bool waits(PlayedGame& game) {
  game.hand.advance(Platform::step);
  return game.hand.waitUntil([&] { return !game.engine().shell.waiting(); });
}

const std::vector<Habit>& allHabits() {
  static const std::vector<Habit> all = [] {
    std::vector<Habit> both = kHabitsAtHome;
    both.insert(both.end(), kHabitsWithOthers.begin(), kHabitsWithOthers.end());
    return both;
  }();
  return all;
}
