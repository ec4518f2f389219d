// Who plays in the month: each comes when he wants, and does what he is like.
#pragma once

#include "tests/game/Habits.h"
#include "tests/shared/Presses.h"

class MonthPlayer {
 public:
  explicit MonthPlayer(std::string itsName) : name(std::move(itsName)) {}
  virtual ~MonthPlayer() = default;

  const std::string name;
  TestFolder device;
  Random random;
  std::ostringstream diary;

  virtual bool comes(int day, int hour) const = 0;
  bool enters(PlayedGame& game);
  void visit(PlayedGame& game, int day);

  std::string neverDone() const;  // the habits that he has not had

 protected:
  virtual void play(PlayedGame& game) = 0;
  void follow(PlayedGame& game, const Habit& habit, int most);
  static void takeRewards(PlayedGame& game);

  std::map<std::string_view, int> done_;  // how often
  std::string news_;                      // of this visit

 private:
  std::map<std::string, Value> reached_;
  bool isNew_ = true;
};

// Comes each day, and does all that there is to do.
class ByTheBook : public MonthPlayer {
 public:
  ByTheBook() : MonthPlayer("By the book") {}
  bool comes(int day, int hour) const override { return hour == 19 || (day < 2 && hour < 19); }

 protected:
  void play(PlayedGame& game) override;
};

// Comes ever more seldom, and does each thing once at most.
class Lazy : public MonthPlayer {
 public:
  Lazy() : MonthPlayer("Lazy") {}
  bool comes(int day, int hour) const override;

 protected:
  void play(PlayedGame& game) override;
};

// Presses whatever he sees.
class AtRandom : public MonthPlayer {
 public:
  AtRandom() : MonthPlayer("At random") {}
  bool comes(int day, int hour) const override { return hour == 21 && day % 2 == 0; }

 protected:
  void play(PlayedGame& game) override;

 private:
  void pressSomething(PlayedGame& game);
};

// The errors in the log, one a line.
std::string errorsOf(PlayedGame& game);
