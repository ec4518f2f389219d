// A player's level, which follows from his experience.
#pragma once

#include "datatree/Value.h"

struct Level {
  int number = 0;
  float progress = 0;  // towards the next, 0 <= p < 1

  explicit Level(Value prestige) {
    float root = std::sqrt(static_cast<float>(std::max<Value>(0, prestige)) / 200.f);
    number = toInt(root);
    progress = root - std::floor(root);
  }
};
