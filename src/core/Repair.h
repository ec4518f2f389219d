// What follows from the buildings, counted anew: how much the player can store, how many units he has room
// for, and which units his barracks have unlocked.
#pragma once

#include "core/DataEngine.h"

// Sets right what differs. Runs at each start.
void dbFix(DataEngine& i);

// Nobody keeps more units of his brotherhood than he may borrow.
void checkBroArmy(DataEngine& i);

// The caps of money, material and population.
void updateCaps(DataEngine& i);
// The unit becomes the current one of its type, which thereby gets stronger.
void unlockUnit(DataEngine& i, std::string_view unit);
