// What follows for the player from who holds which city.
#pragma once

#include "core/DataEngine.h"

// His own, with their records: what he can loot in each, as long as it stays his.
void updateHeldCities(DataEngine& i, FieldView held);
void updateNationWars(DataEngine& i);
