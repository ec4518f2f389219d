// What the game server answers about the real-time map.
#pragma once

#include "core/DataEngine.h"

void addRTSAnswers(DataEngine& i);
