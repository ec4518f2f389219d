// The player's brotherhood: its members, treasury, army and wars.
#pragma once

#include "core/Feature.h"

class BrotherhoodRules : public Feature {
 public:
  explicit BrotherhoodRules(DataEngine& i) : Feature(i, "brotherhood") {}
};
