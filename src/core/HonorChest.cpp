/*
 * Pays gems for the player's place by honour, together with the loot of the chest, and sets the
 * moment of the next opening. getHonorRewards may read the rank without a test of its own, because
 * whyNotHonorRewards has already refused a missing one.
 */
#include "core/HonorChest.h"

#include "core/Chest.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/NotYet.h"
#include "core/Ranks.h"
#include "storage/Database.h"

namespace {

FieldView control(const DataEngine& i) { return i.d.db["gameSettings"]["honorRewardControl"]; }

}  // namespace

bool isHonorRewardsReady(const DataEngine& i) { return i.d.serverTime >= honorNextReward(i); }

Value honorNextReward(const DataEngine& i) { return i.d.db["playerInfo"]["honorNextReward"].GetNumber(); }

Value getHonorRankGemNumber(const DataEngine& i, Value place) { return rankPays(control(i), place, "Gem"); }

Refusal whyNotHonorRewards(const DataEngine& i) {
  if (!isHonorRewardsReady(i)) return notYet(i, honorNextReward(i));
  if (!i.ranks.playerHonorRank()) return {.reason = Refusal::gone, .key = "RankNotReady"};
  return {};
}

void getHonorRewards(DataEngine& i) {
  if (whyNotHonorRewards(i)) return;
  BSONObject gems{{"type", "gem"}, {"amount", getHonorRankGemNumber(i, *i.ranks.playerHonorRank())}};
  BSONObject rewards = i.loot().open(chest::honor, {gems});
  // The period counts from now, not from the moment that was due: with 24 hours, a chest opened
  // five hours late is due 24 hours after that opening.
  i.d.db["playerInfo"]["honorNextReward"] =
      safeAdd(i.d.serverTime, safeMultiply(control(i)["rewardPeriod"].GetNumber(24), kHour));
  i.goods.grant(rewards, "getHonorRewards", Goods::Telling::popup, chest::honor.picture);
}
