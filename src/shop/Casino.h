// The player bets: stake, totals and what he wins change in one step.
#pragma once

#include "core/DataEngine.h"
#include "core/Refusal.h"
#include "shop/Bet.h"

Refusal whyNotBet(const DataEngine& i, const Bet& bet);
Refusal placeBet(DataEngine& i, const Bet& bet);
