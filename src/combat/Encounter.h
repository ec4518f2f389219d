// Two players meet. A battle has three steps, the same in the game and on the server:
//
//   Encounter encounter{.mode = battle::normal, .attacker = ann, .defender = bob, ...};
//   Battle battle = prepareBattle(encounter);
//   Battle::Result result = battle.fight(random);
//   BSONObject report = writeReport(encounter, battle, result, random, {newGuid(), now});
//
// None of them changes the players' data.
#pragma once

#include "combat/Battle.h"
#include "core/Loot.h"
#include "datatree/BSONObject.h"

struct Finds {
  BSONObject scrolls = BSONObject::arr(), items = BSONObject::arr();
};
// Those of the attacker whose loot it is.
std::function<Finds(int stars)> findsOf(Loot loot, const BattleMode& mode);

struct Encounter {
  const BattleMode& mode = battle::normal;
  FieldView attacker, defender;  // players' data. A section that is not there counts as nothing
  std::string oppID;             // by which the attacker knows the defender
  FieldView gameSettings;
  FieldView unitTable;  // "Units"
  Value now = 0;
  AttackerBonuses own = {};
  bool isNationWar = false;  // the defender's nation is at war with the attacker's
  bool ignoresShield = false;
  std::function<Finds(int stars)> finds = nullptr;  // what a victory brings besides
};

Battle prepareBattle(const Encounter& encounter);

struct ReportDetails {
  std::string urid;               // of this one report
  Value validTimestamp = 0;       // when the battle counts as over
  std::optional<int> stars = {};  // instead of those that were won
};
// The report that both players get.
BSONObject writeReport(const Encounter& encounter, const Battle& battle, const Battle::Result& result,
                       Random& random, const ReportDetails& details);
