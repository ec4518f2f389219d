// What others may know of a player: never more than these fields of his data.
#pragma once

#include "datatree/BSONObject.h"

// Who he is, with his brotherhood.
BSONObject publicPlayerInfo(FieldView player);
// What he fights with.
BSONObject publicUnits(FieldView units);
