// What the player has looted today, for the limits of "combat/LootLimits.h". The first loot of a day also tells
// analytics of the one before.
#pragma once

#include "core/DataEngine.h"

struct Looted {
  Value money = 0, material = 0, timeSand = 0;
};
void countLoot(DataEngine& i, const Looted& looted);
