/*
 * Gives the habits their common tools: letting time pass, waiting for answers and training an army
 * by the rules of the panels.
 */
#include "tests/game/Habits.h"

#include "core/Path.h"
#include "core/Shell.h"
#include "storage/Database.h"

void rest(PlayedGame& game, int seconds) {
  constexpr int kLongest = 5;  // frame: to be quick
  for (; seconds > 0; seconds -= kLongest) {
    game.hand.frame(std::min(seconds, kLongest));
    game.hand.settle();
  }
}

bool waits(PlayedGame& game) {
  game.hand.advance(Platform::step);
  return game.hand.waitUntil([&] { return !game.engine().shell.waiting(); });
}

bool trainArmy(PlayedGame& game, const TrainedArmy& army) {
  DataEngine& i = game.engine();
  TrainOrder order{};
  auto ofEach = [&](Value count) {
    TrainOrder all{};
    for (std::string_view type : kUnitTypes)
      if (fieldAt(FieldView(i.d.db), army.record, type)["unitPhase"] > 0) all[type] = count;
    return all;
  };
  // Doubles the number while twice as many could still be paid. If 8 of each pass and 16 do not,
  // the order stays at 4.
  for (Value count = 1; count < 1'000 && !whyNotTrain(i, army, ofEach(2 * count)); count *= 2)
    order = ofEach(count);
  if (whyNotTrain(i, army, order)) return false;
  bool isTrained = false;
  game.platform.game().start([&]() -> Routine { isTrained = co_await army.train(i, army, order); });
  return waits(game) && isTrained;
}

const std::vector<Habit>& allHabits() {
  // Joined at the first call, when the two lists from other source files have been built.
  static const std::vector<Habit> all = [] {
    std::vector<Habit> both = kHabitsAtHome;
    both.insert(both.end(), kHabitsWithOthers.begin(), kHabitsWithOthers.end());
    return both;
  }();
  return all;
}
