// What a battle is worth for so many stars: asked before it, with 3, and after it, with those that were won.
#pragma once

#include "combat/BattleMode.h"
#include "datatree/Field.h"
#include "engine/Random.h"

// `attackWin` is what the attacker gains with a victory, and so on.
struct BattleHonor {
  Value attackWin = 0, attackLose = 0, defenseWin = 0, defenseLose = 0;
};
struct HonorOf {
  Value attacker = 0, defender = 0;
  Value barrackLv = 0;  // the attacker's, which limits his honour
};
BattleHonor getBattleHonorInfo(FieldView gameSettings, const HonorOf& honor, int stars,
                               bool isDouble = false);

Value getBattleExpInfo(FieldView gameSettings, const BattleMode& mode, int stars);

struct BattleLoot {
  struct Lot {
    Value amount = 0;
    Value percent = 0;  // of what the opponent holds
  };
  Lot money, material, civRes;
  Value resHonorReward = 0;  // money and material that his honour earns the attacker
};
struct Raid {
  FieldView attacker, opponent;  // players' data
  FieldView gameSettings;
  Value now = 0;
  bool isNationWar = false;  // the opponent's nation is at war with the attacker's
};
// Draws: two estimates for one opponent differ.
BattleLoot getBattleLootInfo(const Raid& raid, const BattleMode& mode, int stars, Random& random);

// Where an honour stands, 1 to 30 and 1 to 10.
int getHonorStageNr(FieldView gameSettings, Value honor);
int getHonorGroupNr(FieldView gameSettings, Value honor);

// The part of a defender's units that stands ready.
double readyPart(FieldView playerInfo);

// His units, as the player's spies see them: those that he has, and at the end those that he has borrowed.
struct SeenUnits {
  std::string type;
  bool isBorrowed = false;
  Value own = 0, unitPhase = 0, star = 0, health = 0, atk = 0;
};
std::vector<SeenUnits> getBattleUnitsInfo(FieldView opponent);
