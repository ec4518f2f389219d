// The chest that a player's place by honour pays into. It can be opened once in each period.
#pragma once

#include "core/DataEngine.h"

bool isHonorRewardsReady(const DataEngine& i);
Value honorNextReward(const DataEngine& i);                     // the moment from which on it opens
Value getHonorRankGemNumber(const DataEngine& i, Value place);  // what a place pays

// Gives the player what is in it. Nothing happens before it is time, or before the server has told his place.
void getHonorRewards(DataEngine& i);
