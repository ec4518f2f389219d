// The arena: a ranking in which a victory over somebody who stands above brings his place. The server tells whom
// the player can attack there, for some minutes.
//
//   u.refused(i.battle.arena.search());
#pragma once

#include "battle/AttackMode.h"
#include "battle/BattleWay.h"
#include "core/DataEngine.h"

class Arena {
 public:
  explicit Arena(DataEngine& i);

  void frame();  // a period that is over begins anew

  // --- The list. Nothing before the first answer.
  FieldView list() const;  // "arenaRank", "arenaSize", and "matchData" with the opponents by their ids
  int number() const { return number_; }  // rises with each list
  Cost getArenaSearchCost() const;        // the first list is free
  Refusal whyNotSearch() const;
  Refusal search();  // for another one, which is paid when it is there
  void enter();      // somebody wants to see it

  // --- An attack. The first ones of a period cost time sand, the others gems.
  Cost getArenaAttackCost() const;
  Value chancesLeft() const;  // for time sand
  Value nextReset() const;
  Refusal choose(const std::string& id);  // shows him in the battle panel

  // --- The chest, which pays by the player's place
  bool isArenaRewardsReady() const;
  Value arenaNextReward() const;
  Refusal whyNotArenaRewards() const;
  void getArenaRewards();

  // After an attack, as soon as he may know how it has ended:
  void take(FieldView answer);  // brings a new list
  void forget();                // what the list says is true no more

 private:
  bool isFirst() const { return list()["arenaRank"] == 1; }
  Routine ask();
  void put(BSONObject list);
  void followRanking();

  DataEngine& i_;
  std::optional<BSONObject> next_;  // that comes with the end of the battle
  int number_ = 0, asking_ = 0;
};

namespace attack {
extern const AttackMode arena;
}
namespace way {
extern const BattleWay arena;
}
