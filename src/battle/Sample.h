// Battles are balanced by what players really have: every third ordinary attack sends a copy of it.
#pragma once

#include "core/DataEngine.h"

void uploadSample(DataEngine& i);  // before an attack begins
