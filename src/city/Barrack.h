// Each level of the barrack opens a unit to the army.
#pragma once

#include "core/DataEngine.h"

void barrackReached(DataEngine& i, Field record, FieldView level);
