// Tables of the server that each player's device keeps: those of buildings, units and so on, and the items that
// there are.
#pragma once

#include "datatree/BSONObject.h"

std::vector<std::string> deviceTables();

// They take the place of the old ones. Of an item that is new the player has what its row says, of the others what
// he had.
void installTables(Field player, FieldView tables);
