// Sceptres and materials of the king can be exchanged for others of the same sort in a better or a lesser quality. A
// better one takes several, and what is left over stays.
//
//   Lot held = ...;  // 7 of "cerealsWhite"
//   getExchangeEstimate(i, held, 2);  // 2 green ones
#pragma once

#include "core/DataEngine.h"
#include "core/Refusal.h"

std::vector<Lot> kingStock(const DataEngine& i);  // all that he has of them, jewels too

Value getExchangeEstimate(const DataEngine& i, const Lot& base, int quality);
Refusal whyNotExchange(const DataEngine& i, const Lot& base, int quality);
Refusal exchangeItem(DataEngine& i, const Lot& base, int quality);
