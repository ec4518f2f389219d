// The research of strategies: step by step each gets stronger, one at a time.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"
#include "core/Refusal.h"

void addResearch(DataEngine& i);  // what gems finish at once

Value strategyOpensAt(const DataEngine& i, std::string_view name);  // the level of the intelligence building
Cost researchCost(const DataEngine& i, std::string_view name);      // of the next step

Refusal whyNotResearch(const DataEngine& i, std::string_view name);
Refusal research(DataEngine& i, std::string_view name);
void checkResearch(DataEngine& i);  // completes what is due
