// The real-time map: what the game server answers about it.
#pragma once

#include "core/Feature.h"

class WorldMapRules : public Feature {
 public:
  explicit WorldMapRules(DataEngine& i);
  void addPanels(UIEngine& u) override;
};
