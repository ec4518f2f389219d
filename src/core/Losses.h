// The units that a battle has taken, as its report tells them.
#pragma once

#include "core/DataEngine.h"

void loseUnits(DataEngine& i, FieldView lost);  // by type
// Those that the player's brotherhood has lent him: the first of a list, or one number for each type.
void loseBorrowedUnits(DataEngine& i, FieldView lost);

// The same of any player: `units` is that section of his data.
void loseUnits(Field units, FieldView lost);
void loseBorrowedUnits(Field units, FieldView lost);
