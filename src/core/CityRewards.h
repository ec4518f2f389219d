// What fighting for a city brings when its war ends: the city's page promises it, and the server pays it.
#pragma once

#include "core/Good.h"
#include "datatree/Field.h"

// For so many points, by the settings' "worldWarSettings". What has no ratio there is left out, and a chest
// always comes last.
std::vector<Lot> cityRankRewards(FieldView worldWarSettings, Value score, Value palaceLv);
