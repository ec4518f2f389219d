// The player's troops in an arena: where he has some, and those that set out.
#pragma once

#include "datatree/BSONObject.h"

// Books a march that the server has answered: from the camp its troops are there at once. The place that changes.
std::string addRTSMarchData(Field arena, FieldView marchData);

// When the first of all marches there arrives, or should have.
Value firstArrival(FieldView arena);

// The places from which troops can march, and what stands there.
std::vector<std::string> getPlayerDeployableCities(FieldView arena);
FieldView getPlayerCityTroops(FieldView arena, std::string_view cityID);
