// Where a place lies on the map, from its upper left corner. Settings that don't say so leave a city where the world
// has it, and another place beside the capital of its nation.
#pragma once

#include "core/DataEngine.h"
#include "engine/Geometry.h"

Point mapPoint(const DataEngine& i, std::string_view id);
