/*
 * Checks, draws and books a bet. placeBet() asks whyNotBet() first, then draws, and hands spend()
 * a step that changes the totals or uses up a free bet and grants the rewards.
 */
#include "shop/Casino.h"

#include "battle/LootDay.h"
#include "core/Analytics.h"
#include "core/BuffManager.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "core/VIP.h"
#include "storage/Database.h"

namespace {

Cost costOf(const DataEngine& i, const Bet& bet) {
  Cost cost{{*bet.table.stake, betPrice(i.d.db, bet)}};
  cost.tellAtOnce = true;
  return cost;
}

// For paid bets only: a free one changes no totals and brings no deed.
void count(DataEngine& i, const Bet& bet, const BetResult& result) {
  const std::string totals = "bet." + std::string(bet.table.totals);
  numberAt(i.d.db, totals + ".inputSum").IncNumber(result.input);
  numberAt(i.d.db, totals + ".outputSum").IncNumber(result.output);
  i.sync.setBet();
  if (result.timeSand > 0) countLoot(i, {.timeSand = result.timeSand});
  // Ten rounds count as ten deeds. `bet` is held by reference until the payment is over, so it
  // must not be a temporary.
  i.goods.afterPayment([&i, &bet] { i.deeds.did(bet.table.deed, bet.rounds); });
}

}  // namespace

Refusal whyNotBet(const DataEngine& i, const Bet& bet) {
  // Comes first because neither the cost nor the draw can work with an unknown price.
  if (betPrice(i.d.db, bet) == Cost::unknown) return {Refusal::gone};
  if (bet.isFree() && getVIPBetLeft(i.d.db, i.d.serverTime) < 1) return {Refusal::gone};
  return i.goods.lacking(costOf(i, bet));
}

Refusal placeBet(DataEngine& i, const Bet& bet) {
  if (Refusal why = whyNotBet(i, bet)) return why;
  BetResult result = drawBet(i.d.db, bet, i.bm.getCasinoBuff(), i.d.serverTime, i.random);
  i.goods.spend(costOf(i, bet), bet.event, [&] {
    bet.isFree() ? void(useVIPBet(i.d.db, i.d.serverTime)) : count(i, bet, result);
    i.goods.grant(result.rewards, bet.event, Goods::Telling::popup);
  });
  i.sync.beatSoon();
  i.analytics.event(bet.event, "", "", 1);
  if (bet.isFree()) i.analytics.event("VIPBet", "Use", "", 1);
  // Negative, as these gems were spent.
  if (!bet.gems.empty()) i.analytics.event(bet.gems, "", "", -betPrice(i.d.db, bet));
  return {};
}
