// What the level of the palace means for the player, besides what he may build.
#pragma once

#include "core/DataEngine.h"

void palaceReached(DataEngine& i, Value lv, FieldView level);
// For one point of stamina; 0: there is no palace, or no such setting.
double staminaMinutes(const DataEngine& i);
