// Who plays in the month: each comes when he wants, and does what he is like.
#pragma once

#include "tests/game/Habits.h"

class MonthPlayer {
 public:
  explicit MonthPlayer(std::string itsName) : name(std::move(itsName)) {}
  virtual ~MonthPlayer() = default;

  const std::string name;
  TestFolder device;
  Random random;
  std::string username;  // as the server calls him

  virtual bool comes(int day, int hour) const = 0;
  bool enters(PlayedGame& game);
  void visit(PlayedGame& game, int day);

  // --- What became of it
  struct Visit {
    int day = 0, deeds = 0;  // how much there was to do
    Value levels = 0;        // of his buildings together
    std::string row, news;   // how far he has come, and what he has not had before
  };
  std::vector<Visit> visits;
  std::string table() const;
  std::string neverDone() const;  // the habits that he has not had

 protected:
  virtual void play(PlayedGame& game) = 0;
  void follow(PlayedGame& game, const Habit& habit, int most);

 private:
  void count(DataEngine& i);

  std::map<std::string_view, int> done_;  // how often
  std::map<std::string, Value> reached_;  // levels and numbers of buildings
};

// Comes each day, and does all that there is to do.
class ByTheBook : public MonthPlayer {
 public:
  explicit ByTheBook(bool isOften) : MonthPlayer("By the book"), isOften_(isOften) {}
  bool comes(int day, int hour) const override {
    if (hour == 19) return isOften_ || day < 9 || day % 4 == 1;
    return (hour == 8 || hour == 13) && (isOften_ || day == 0);
  }

 protected:
  void play(PlayedGame& game) override;

 private:
  const bool isOften_;
};

// Comes ever more seldom, and does each thing twice at most.
class Lazy : public MonthPlayer {
 public:
  Lazy() : MonthPlayer("Lazy") {}
  bool comes(int day, int hour) const override;

 protected:
  void play(PlayedGame& game) override;
};

// Presses whatever he sees, and somewhere.
class AtRandom : public MonthPlayer {
 public:
  AtRandom() : MonthPlayer("At random") {}
  bool comes(int day, int hour) const override { return hour == 21 && day % 5 == 0; }

 protected:
  void play(PlayedGame& game) override;

 private:
  void pressSomething(PlayedGame& game);

  std::map<std::string, int> pressed_;  // he is curious, and likes what is new
};
