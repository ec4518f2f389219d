// What the server answers to a heartbeat comes into the player's data.
#pragma once

#include "core/DataEngine.h"

// Throws, and changes nothing, if the answer lacks something.
void applyHeartbeat(DataEngine& i, FieldView answer);
