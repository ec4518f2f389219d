// Whom the units of a type and phase strike, and how well. A phase that is not in the table strikes as the
// highest one of its type.
#pragma once

#include "core/Units.h"

struct Target {
  size_t type = 0;   // its place in kUnitTypes
  int weight = 0;    // how likely it is, against the others
  float factor = 1;  // of the damage
};

struct Targets {
  size_t type = 0;
  Value upToPhase = 0;
  std::array<Target, 6> all;  // those behind the last have no weight
};

const Targets& targetsOf(size_t type, Value phase);
