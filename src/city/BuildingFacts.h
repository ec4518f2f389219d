// What a building gives, line by line.
#pragma once

#include "city/Building.h"

struct BuildingFact {
  std::string picture, caption, text;
  std::optional<float> part = {};  // of the most there can be, 0..1
  bool isOn = true;                // a boost that doesn't run is grey
};

std::vector<BuildingFact> factsOf(const DataEngine& i, const Building& building);
