// Data that an older version of the game has stored gets the records that have come since.
#pragma once

#include "core/DataEngine.h"

// Runs at each start, after the first heartbeat and before the features read the data.
void dbVersionCheck(DataEngine& i);
