/*
 * Plays the visits of the simulated players and keeps a record of them. A visit adds its entry,
 * lets the kind of player act, then counts buildings and goods into a row of the table. The
 * players at work by habits go through `follow`, which repeats a habit until it fails or reaches
 * its limit and notes what was done for the first time. What was reached and done is remembered
 * across visits, so news lists changes and not the whole state.
 */
#include "tests/game/MonthPlayers.h"

#include <iomanip>

#include "city/City.h"
#include "core/Goods.h"
#include "core/Level.h"
#include "tests/shared/Presses.h"
#include "ui/CtlRewardUI.h"

// Relies on `visits` being empty before the first visit, so it has to be called before `visit`,
// which adds an entry.
bool MonthPlayer::enters(PlayedGame& game) { return visits.empty() ? game.tryAsGuest() : game.reachesMain(); }

void MonthPlayer::visit(PlayedGame& game, int day) {
  // Must come before `play` and `count`, as both write to `visits.back()`.
  visits.push_back({.day = day});
  play(game);
  count(game.engine());
  username = game.engine().d.username;
}

void MonthPlayer::count(DataEngine& i) {
  Visit& visit = visits.back();
  FieldView buildings = i.d.db["buildings"];
  for (const Building& building : i.city.buildings()) visit.levels += building.lv();
  for (const BuildingKind* kind : allBuildingKinds())
    for (std::string what : {kind->key("Nr"), kind->key("Lv")})
      if (Value now = buildings[what].GetNumber(); now > std::exchange(reached_[what], now))
        visit.news += what + ' ' + std::to_string(now) + ", ";
  std::ostringstream row;
  auto column = [&row](int width, Value number) { row << std::setw(width) << number << ' '; };
  column(3, visit.day);
  column(5, Level(i.goods.held(good::exp)).number);
  column(6, buildings["palaceLv"].GetNumber());
  column(7, buildings["barrackLv"].GetNumber());
  column(6, visit.levels);
  column(6, i.goods.held(good::honor));
  for (const Good* good :
       {&good::money, &good::material, &good::timeSand, &good::civilizationRes, &good::gem})
    column(8, i.goods.held(*good));
  column(6, visit.deeds);
  visit.row = row.str();
}

std::string MonthPlayer::table() const {
  std::string all =
      name +
      "\nday level palace barrack levels honour    gold material timeSand  civRes     gems deeds new\n";
  for (const Visit& visit : visits) all += visit.row + visit.news + '\n';
  return all;
}

namespace {

// He looks at what he has got.
void takeRewards(PlayedGame& game) {
  // The limit ends the loop if a reward window does not close or others keep following.
  for (int n = 0; n < 30 && game.hand.seek<CtlRewardUI>(); ++n) {
    game.hand.key(Key::escape);
    game.hand.advance(0.1);
  }
}

}  // namespace

void MonthPlayer::follow(PlayedGame& game, const Habit& habit, int most) {
  SCOPED_TRACE(habit.name);
  // A failed act ends the loop uncounted: with `most` 5 and a third act that fails, there are two
  // deeds. `done_` keeps only a view of the name, so its text must outlive the player.
  for (int n = 0; n < most && habit.act(game); ++n) {
    ++visits.back().deeds;
    if (++done_[habit.name] == 1) visits.back().news += std::string(habit.name) + ", ";
    game.hand.advance(Platform::step);
    takeRewards(game);
  }
}

std::string MonthPlayer::neverDone() const {
  std::string all;
  for (const Habit& habit : allHabits())
    if (!done_.contains(habit.name)) all += std::string(habit.name) + '\n';
  return all;
}

// Troops don't last for everything: each third time he begins with what comes last otherwise.
void ByTheBook::play(PlayedGame& game) {
  for (const Habit& habit : kHabitsAtHome) follow(game, habit, habit.most);
  std::vector<Habit> others = kHabitsWithOthers;
  // The present visit is already in `visits`, so the third, sixth and ninth are turned round. The
  // copy is needed because the shared table is const.
  if (visits.size() % 3 == 0) std::ranges::reverse(others);
  for (const Habit& habit : others) follow(game, habit, habit.most);
  for (const Habit& habit : kHabitsAtHome)
    if (habit.isLeftBehind) follow(game, habit, habit.most);
}

bool Lazy::comes(int day, int hour) const {
  // Days count from 0, so 29 is the last of thirty, and in a longer run he does not come after it.
  constexpr std::array kDays{0, 1, 3, 6, 10, 17, 24, 29};
  return hour == 20 && std::ranges::find(kDays, day) != kDays.end();
}

void Lazy::play(PlayedGame& game) {
  for (const Habit& habit : allHabits()) follow(game, habit, std::min(habit.most, 2));
}

void AtRandom::pressSomething(PlayedGame& game) {
  auto called = [](const Node& node) { return className(node) + " \"" + node.caption() + '"'; };
  std::vector<Node*> all = allThatTakesAPress(game);
  if (all.empty()) return game.hand.key(Key::escape);
  // Draws twice, perhaps the same node, and takes the one pressed less often: 3 against 1 gives
  // the second, a tie the first. Nodes with the same class and caption share one count.
  auto one = [&] { return random.oneOf(all); };
  Node *first = one(), *second = one();
  Node& chosen = pressed_[called(*first)] <= pressed_[called(*second)] ? *first : *second;
  const std::string what = called(chosen);
  ++pressed_[what];
  SCOPED_TRACE(what);
  game.hand.press(chosen);
}

// What he would not find by himself he does now and then.
void AtRandom::play(PlayedGame& game) {
  constexpr int kPresses = 60, kHabits = 30;
  for (int n = 0; n < kHabits; ++n) follow(game, random.oneOf(allHabits()), 1);
  // Asks before each press, since an earlier one may have made the game quit. About 3 of the 60
  // turns are an escape instead.
  for (int n = 0; n < kPresses && !game.platform.device.quitting(); ++n) {
    random.fraction() < 0.05 ? game.hand.key(Key::escape) : pressSomething(game);
    if (game.platform.pointer.editing()) game.hand.type("12 \"Hello\\");
    game.hand.advance(3 * Platform::step);
  }
}
