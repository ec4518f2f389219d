// What leads a new player on, step by step.
#pragma once

#include "core/Feature.h"

class GuideRules : public Feature {
 public:
  explicit GuideRules(DataEngine& i) : Feature(i, "guide") {}
};
