// The king: his policies, his equipment, and the chests that bring such goods.
#pragma once

#include "core/Feature.h"

class KingRules : public Feature {
 public:
  explicit KingRules(DataEngine& i) : Feature(i, "king") {}
};
