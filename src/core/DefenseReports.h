// Attacks on the player that the server has resolved. What
// the attacker takes is taken here, up to what is there.
#pragma once

#include "core/DataEngine.h"

void applyDefenseReports(DataEngine& i, FieldView newBattles);

// Puts it behind the others, in place of one with the same `urid`.
void fileReport(Field battles, FieldView report);
