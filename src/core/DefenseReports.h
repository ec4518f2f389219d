// Attacks on the player that the server has resolved. What
// the attacker takes is taken here, up to what is there, and the report tells what it was.
#pragma once

#include "core/DataEngine.h"

void applyDefenseReports(DataEngine& i, FieldView newBattles);
