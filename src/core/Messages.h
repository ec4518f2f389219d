// The player's mail, as the server sent it.
#pragma once

#include "core/DataEngine.h"

// Drops what is old: claimed rewards after an hour, a city's rewards after 12, everything after two days, and
// then the oldest of more than the settings allow.
void trimMessages(DataEngine& i);
