// Events that are told once: the days on which somebody played, how far his city and his battles have come.
#pragma once

#include "core/DataEngine.h"

void tellMilestones(DataEngine& i);
