// Finding opponents, attacking them, and what comes of it.
#pragma once

#include "core/Feature.h"

class BattleRules : public Feature {
 public:
  explicit BattleRules(DataEngine& i) : Feature(i, "battle") {}
};
