// Who wins match battles in a row is paid by his banks, for longer each time. His VIP level says up to when that grows.
#pragma once

#include "core/DataEngine.h"

void payWinStreak(DataEngine& i);  // for the victory that has just been counted
