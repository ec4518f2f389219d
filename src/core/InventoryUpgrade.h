// Brings the scrolls of players from former days up to date, each once. What a scroll had done for its unit
// was told by how many copies of each level had been used; now it is one number, its power.
#pragma once

#include "core/DataEngine.h"

void inventoryUpgrade(DataEngine& i);
