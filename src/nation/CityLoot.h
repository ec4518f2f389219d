// Who holds a city can loot it a few times, with a pause between. What he finds is for his king.
#pragma once

#include "core/DataEngine.h"
#include "core/Refusal.h"

Value getOccupiedCityLootLeft(const DataEngine& i, std::string_view city);       // how often he still can
Value getOccupiedCityLootCountdown(const DataEngine& i, std::string_view city);  // not above 0: he can now
Refusal whyNotLoot(const DataEngine& i, std::string_view city);
Refusal occupiedCityLoot(DataEngine& i, std::string_view city);
