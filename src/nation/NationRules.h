// The player's nation: its council, and the world war over real cities.
#pragma once

#include "core/Feature.h"

class NationRules : public Feature {
 public:
  explicit NationRules(DataEngine& i) : Feature(i, "nation") {}
};
