// Attacks on the player that the server has resolved. What
// the attacker takes is taken here, up to what is there.
#pragma once

#include "core/DataEngine.h"

void applyDefenseReports(DataEngine& i, FieldView newBattles);
