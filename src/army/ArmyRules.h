// What the player does with his own army: training, spies, research, evolution.
#pragma once

#include "core/Feature.h"

class ArmyRules : public Feature {
 public:
  explicit ArmyRules(DataEngine& i) : Feature(i, "army") {}
};
