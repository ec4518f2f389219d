// The intelligence building keeps a record of what its city is worth to an attacker, with false figures
// beside the true ones. A server can show it to those who spy; ours only keeps it.
#pragma once

#include "core/DataEngine.h"

void updateLocalInfo(DataEngine& i);  // nothing happens without such a building
