// Attacks on players take stamina. What is spent in a day earns rewards, in nine stages.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"

Value getPvPStaminaCost(const DataEngine& i);  // of one attack
Cost attackStamina(const DataEngine& i);       // the same
// Takes what an attack costs, once it was fought: if there is less by now, all of it.
void payAttack(DataEngine& i, const Cost& price);
void gemRequestBuyStamina(DataEngine& i);  // asks whether gems shall bring the rest
void addStaminaPurchase(DataEngine& i);

// The stage that can be claimed, 1 to 9; 0: none.
int readyPvPReward(const DataEngine& i);
void claimPvPReward(DataEngine& i);  // opens its chest
