// Whether it is day where the player is.
#pragma once

#include "core/DataEngine.h"

// Takes the hours of sunrise and sunset from the date and how far north he is. It is run at the start.
void sunInfo(DataEngine& i);
bool dayOrNight(const DataEngine& i);  // true by day
