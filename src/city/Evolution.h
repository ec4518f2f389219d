// The civilisations, from 1 to 37. The evolution laboratory opens them one after the other; each is evolved
// once, which takes time, and makes the army stronger or opens levels of buildings.
#pragma once

#include "city/Building.h"
#include "core/TimedWork.h"

inline constexpr TimedWork kEvolution{.changed = &SyncMarks::setCivilizations};

inline constexpr int kCivilizations = 37;

Cost evolutionCost(const DataEngine& i, std::string_view index);
Refusal whyNotEvolve(const DataEngine& i, std::string_view index);
Refusal evolve(DataEngine& i, std::string_view index);

// Opens and completes what is due.
void checkCivilizations(DataEngine& i, Value labLv);

// The number of the one that is being evolved, of several the lowest; empty if there is none.
std::string getUpgradingCivilizationID(const DataEngine& i);
// The number of that one, or else of the first that isn't evolved yet, those that are open before the others.
std::string getNextCivilizationID(const DataEngine& i);
