// What it costs to join an arena of the real-time map, by its kind and the level of the player's barrack.
#pragma once

#include "core/Good.h"
#include "datatree/Field.h"

std::vector<Lot> arenaPrice(FieldView gameSettings, const std::string& arenaType, Value barrackLv);
