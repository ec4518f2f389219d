// What the settings say about battles, read once for each.
#pragma once

#include "combat/BattleMode.h"
#include "datatree/Field.h"

struct BattleSettings {
  BattleSettings(FieldView gameSettings, const BattleMode& mode);

  float armorEffectMax = 0;  // the part of a blow that armour can keep off
  float validRatioBase = 1;
  Value rounds = 0;
  float extraRoundMin = 0;            // the part of his army that an attacker loses at least
  std::array<float, 3> stars{};       // the parts that the defender has to lose for 1, 2 and 3
  Value maxSingleLostPercentage = 0;  // the most that is told of a defender's loss
};
