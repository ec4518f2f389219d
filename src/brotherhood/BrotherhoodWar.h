// The war of the player's brotherhood against another one: for a day each member can attack some of the other side's.
// The server wages it and tells how it stands.
//
//   u.refused(i.brotherhood.war.search());
//   u.refused(i.battle.search.begin(attack::broWar));
#pragma once

#include "battle/AttackMode.h"
#include "battle/BattleWay.h"
#include "core/BroRecord.h"

class BrotherhoodWar {
 public:
  explicit BrotherhoodWar(DataEngine& i) : i_(i) {}

  Value getBrotherhoodWarStatus() const;  // see core/BroWar.h
  std::string_view statusText() const;    // its key
  Value attacksUntil() const;
  Value chanceLeft() const;               // the player's
  Refusal whyNotAttack() const;           // anybody of the other side
  FieldView getOppBro() const;            // nothing: there is no war
  FieldView getAllBroWarReports() const;  // the newest stands last

  Refusal whyNotSearch() const;
  Refusal search();    // for an opponent
  void checkStatus();  // a president looks at a war that should be over: the server is asked to end it

  // Another one of those whom the server offers. They come anew when somebody begins, and when their time has passed.
  RoutineOf<std::string> next(std::string shown);

 private:
  RoutineOf<bool> fetch();
  std::string draw() const;
  int getBroMemberHonorRank() const;
  std::string name() const;  // of this one war

  DataEngine& i_;
  std::string listed_;  // the war of those whom the server has offered
  std::string closed_;  // the war that takes no attacks any more, as the server has said
  int asking_ = 0;
};

namespace attack {
extern const AttackMode broWar;
}
namespace way {
extern const BattleWay broWar;
}
