// The cemetery summons undead, in a few seconds and for nothing: the more, the more loot it has.
#pragma once

#include "city/Building.h"

class Cemetery : public Building {
 public:
  explicit Cemetery(const Building& building) : Building(building) {}

  bool summon();  // false: it is summoning
  bool checkHarvest();
};
