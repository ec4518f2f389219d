// The armies of the past that the campaign offers: rows of the table "Campaigns", two for each level of the barrack.
#pragma once

#include "datatree/BSONObject.h"

// The keys of the battles for a barrack of that level; if there are none, those of the next lower one that has some.
std::vector<std::string> campaignBattles(FieldView campaigns, Value barrackLv);

// A player's data, of a player who is that army. Nothing: there is no such battle.
BSONObject campaignArmy(FieldView campaigns, std::string_view battleID);
