// Data that an older version of the game has stored gets the records that have come since.
#pragma once

#include "core/DataEngine.h"

// Runs at each start, before anything reads the data.
void dbVersionCheck(DataEngine& i);
