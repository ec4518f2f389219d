// What fighting for a city brings when its war ends: the city's page promises it, and the server pays it.
#pragma once

#include "core/Good.h"
#include "datatree/Field.h"

// For so many points, by the settings' "worldWarSettings". What has no ratio there is left out. The chests always
// come last: at least one from the first point on.
std::vector<Lot> cityRankRewards(FieldView worldWarSettings, Value score, Value palaceLv);
