// What others may know of a player: never more than these fields of his data.
#pragma once

#include "datatree/BSONObject.h"

// His own data tell of his buildings, what others get only repeats the level of the palace.
Value palaceLvOf(FieldView player);

// Who he is, with his brotherhood.
BSONObject publicPlayerInfo(FieldView player);
// What he fights with.
BSONObject publicUnits(FieldView units);
