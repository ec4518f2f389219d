#include "tests/game/MonthPlayers.h"

#include <iomanip>

#include "city/City.h"
#include "core/Goods.h"
#include "core/Level.h"
#include "core/Units.h"
#include "engine/InputField.h"
#include "tests/city/TestCity.h"
#include "ui/CtlRewardUI.h"

std::string errorsOf(PlayedGame& game) {
  std::string all;
  for (const auto& line : game.platform.log.lines())
    if (line.level == Log::error) all += line.text + '\n';
  return all;
}

bool MonthPlayer::enters(PlayedGame& game) {
  return std::exchange(isNew_, false) ? game.tryAsGuest() : game.reachesMain();
}

// A line for each visit: how far he has come, and what is new since the last one.
void MonthPlayer::visit(PlayedGame& game, int day) {
  news_.clear();
  DataEngine& i = game.engine();
  if (diary.str().empty())
    diary << name << "\nday  lv palace barrack honour  money material   sand    civ   gems   army  new\n";
  play(game);
  FieldView buildings = i.d.db["buildings"];
  for (const char* what : {"palaceLv", "barrackLv", "intelligenceLv", "blackSuiteNr", "foreignMinistryNr", "cemeteryNr"})
    if (Value lv = buildings[what].GetNumber(); lv > std::exchange(reached_[what], lv))
      news_ += std::string(what) + ' ' + std::to_string(lv) + ", ";
  auto column = [this](int width, Value number) { diary << std::setw(width) << number << ' '; };
  column(3, day);
  column(3, Level(i.goods.held(good::exp)).number);
  column(6, buildings["palaceLv"].GetNumber());
  column(7, buildings["barrackLv"].GetNumber());
  column(6, i.goods.held(good::honor));
  for (const Good* good : {&good::money, &good::material, &good::timeSand, &good::civilizationRes, &good::gem})
    column(6, i.goods.held(*good));
  column(6, i.units.calcMilitaryPower());
  diary << ' ' << news_ << '\n';
}

// He looks at what he has got.
void MonthPlayer::takeRewards(PlayedGame& game) {
  for (int n = 0; n < 30 && game.hand.seek<CtlRewardUI>(); ++n) {
    if (std::getenv("WHY") && n == 5) std::cout << game.hand.screen() << std::endl;
    game.hand.key(Key::escape);
    game.hand.advance(0.1);
  }
}

void MonthPlayer::follow(PlayedGame& game, const Habit& habit, int most) {
  SCOPED_TRACE(habit.name);
  for (int n = 0; n < most && habit.act(game); ++n) {
    if (++done_[habit.name] == 1) news_ += std::string(habit.name) + ", ";
    game.hand.advance(2 * Platform::step);
    takeRewards(game);
  }
}

std::string MonthPlayer::neverDone() const {
  std::string all;
  for (const Habit& habit : allHabits())
    if (!done_.contains(habit.name)) all += std::string(habit.name) + '\n';
  return all;
}

void ByTheBook::play(PlayedGame& game) {
  for (const Habit& habit : allHabits()) follow(game, habit, habit.most);
  if (std::getenv("WHY")) {
    DataEngine& i = game.engine();
    std::cout << "exp " << i.goods.held(good::exp) << '\n';
    for (const Building& b : i.city.buildings()) {
      Refusal why = b.whyNotUpgrade();
      std::cout << "  " << b.title() << " why " << why.reason << ' ' << why.key;
      for (auto& lot : why.lacks) std::cout << ' ' << lot.good->name << ' ' << lot.id << ' ' << lot.amount;
      std::cout << '\n';
    }
    for (const BuildingKind* kind : allBuildingKinds()) {
      Refusal why = i.city.whyNotBuild(*kind);
      if (why.reason == Refusal::locked) continue;
      std::cout << "  new " << kind->name << " why " << why.reason << ' ' << why.key;
      for (auto& lot : why.lacks) std::cout << ' ' << lot.good->name << ' ' << lot.id << ' ' << lot.amount;
      std::cout << " free " << bool(freePlace(i.city, *kind)) << '\n';
    }
  }
}

bool Lazy::comes(int day, int hour) const {
  constexpr std::array kDays{0, 1, 3, 6, 10, 17, 24, 29};
  return hour == 20 && std::ranges::find(kDays, day) != kDays.end();
}

void Lazy::play(PlayedGame& game) {
  for (const Habit& habit : allHabits()) follow(game, habit, 1);
}

void AtRandom::pressSomething(PlayedGame& game) {
  std::vector<Node*> all;
  for (Button* button : buttonsOf(game.platform.game()))
    if (!leavesTheGame(game, *button) && game.hand.whyNot(*button).empty()) all.push_back(button);
  if (all.empty()) return game.hand.key(Key::escape);
  Node& pressed = *all[static_cast<size_t>(random.below(std::ssize(all)))];
  const std::string what = className(pressed) + " \"" + pressed.caption() + '"';
  SCOPED_TRACE(what);
  game.hand.press(pressed);
}

void AtRandom::play(PlayedGame& game) {
  constexpr int kPresses = 40;
  for (int n = 0; n < kPresses && !game.platform.device.quitting(); ++n) {
    const double chance = random.fraction();
    if (chance < 0.1)
      game.hand.key(Key::escape);
    else
      pressSomething(game);
    if (auto* field = game.hand.seek<InputField>(); field && chance > 0.8 && game.hand.whyNot(*field).empty()) {
      game.hand.press(*field);
      if (game.platform.pointer.editing()) game.hand.type("12 \"Hello\\");
    }
    game.hand.advance(0.2);
  }
}
