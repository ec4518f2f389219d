// The expedition: an army of its own fights five opponents, one after the other, until it loses or all are beaten.
// A victory brings a chest. Afterwards nobody is left, and the way is closed for a day.
//
// A run lasts until the player leaves it.
#pragma once

#include "army/Training.h"
#include "battle/BattleWay.h"
#include "core/DataEngine.h"

class Expedition {
 public:
  explicit Expedition(DataEngine& i);

  void frame();  // fights the battle that is due

  FieldView opponents() const;  // by their ids, in the order of the battles
  Refusal enter();              // opens the panel, as soon as there are some
  FieldView army() const;       // by type, with "own"
  FieldView knownArmy() const;  // the same; nobody knows yet who falls in the battle under way
  Refusal whyNotStart() const;
  Refusal startBattle();

  // --- A run
  enum Status { preparing, running, over };
  Status status() const { return run_.status; }
  static constexpr Value battleTime = 10 * kSecond;
  struct Fought {
    Value until = 0;  // so long nobody knows how it ends
    int stars = 0;
    bool isOpened = false;  // its chest
  };
  const Fought* fought(size_t opponent) const;  // none: not yet
  bool hasChest(size_t opponent) const;
  void claimRewards(size_t opponent);
  void claimAll();                     // for who leaves the game, also that of the battle under way
  bool isLost(size_t opponent) const;  // the one that has ended the run
  Value getExpeditionResurrectPrice() const;

  void prepare();      // for another one
  void confirmQuit();  // who is left and all closed chests are lost; the next ones are others

 private:
  void fight();
  bool canResurrect() const;
  void resurrect();
  BSONObject attacker() const;
  void setArmy(const PerUnit<Value>& own);
  void save();
  Routine ask();

  struct Run {
    Status status = preparing;
    Value due = 0;                // of the next battle
    PerUnit<Value> army{};        // as it set out
    Value worth = 0;              // of that army
    BSONObject fighting;          // as it went into the last battle
    std::vector<Fought> battles;  // in the order of the opponents
  };
  DataEngine& i_;
  Run run_;
  int asking_ = 0;
};

extern const TrainedArmy kExpeditionArmy;

namespace way {
extern const BattleWay expedition;
}
