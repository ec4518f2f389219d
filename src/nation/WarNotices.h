// Messages on the main screen: a war for the player's capital, or for a special city, begins now or has just begun.
#pragma once

#include "core/DataEngine.h"

void announceWars(DataEngine& i);
