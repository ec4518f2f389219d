// What it takes to send troops to a city. The way costs time sand, more the longer it is.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"
#include "core/Refusal.h"
#include "core/Units.h"

// In kilometres from the player's own city, rounded. Nothing: nobody knows where it lies.
std::optional<Value> getCityDeployDistance(const DataEngine& i, std::string_view city);
Value getCityDeployRawTS(const DataEngine& i, std::string_view city);
Value getCityDeployTS(const DataEngine& i, std::string_view city);

Value getCityMaxOwner(const DataEngine& i, std::string_view city);  // so many can own it together
FieldView getCityDefense(const DataEngine& i,
                         std::string_view city);  // its garrison, whole again in each war
// How long a war over it lasts, in milliseconds.
Value getCityAttackWindowMilli(const DataEngine& i, std::string_view city);
bool isCityAtWar(const DataEngine& i, std::string_view city);  // its first and last moments count
bool isCityOwner(const DataEngine& i, std::string_view city);
// Whether his brotherhood stands there, whoever owns it: his troops join it and defend the city. Otherwise they attack.
bool isCityDefended(const DataEngine& i, std::string_view city);
// The player's place among those who fight for it. 0: he doesn't.
int getCityDeployRank(const DataEngine& i, std::string_view city);

// All that leaves with them. Each illusion makes them fight as one army more.
Cost getCityDeployCost(const DataEngine& i, std::string_view city, const PerUnit<Value>& troops,
                       Value illusions);
Value getWWIllusionPrice(const DataEngine& i, const PerUnit<Value>& troops);  // gems, for one
Refusal whyNotDeploy(const DataEngine& i, std::string_view city);
