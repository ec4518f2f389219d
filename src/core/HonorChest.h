// The chest that a player's place by honour pays into. It can be opened once in each period.
#pragma once

#include "core/DataEngine.h"
#include "core/Refusal.h"

bool isHonorRewardsReady(const DataEngine& i);
Value honorNextReward(const DataEngine& i);                     // the moment from which on it opens
Value getHonorRankGemNumber(const DataEngine& i, Value place);  // what a place pays

// It isn't time yet, or the server has not told his place.
Refusal whyNotHonorRewards(const DataEngine& i);
void getHonorRewards(DataEngine& i);
