// Under a shield nobody finds the player. It costs time sand, a second for a second; then he has to wait before
// he can have the next one.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"
#include "core/Refusal.h"
#include "engine/Routine.h"

Value getShieldCountdown(const DataEngine& i);          // milliseconds of protection; 0: there is none
Value getShieldAvaiableCountdown(const DataEngine& i);  // until there can be one

Cost shieldPrice(Value hours);
Refusal whyNotShield(const DataEngine& i, Value hours);
// True: he is protected. False: nothing was taken, and he was told so.
RoutineOf<bool> addShieldTime(DataEngine& i, Value hours);
// Asks again if the game or its link was ended before the answer came.
Routine resumeShield(DataEngine& i);
