#include "core/HonorChest.h"

#include "core/Chest.h"
#include "core/Goods.h"
#include "core/Loot.h"
#include "core/Ranks.h"
#include "storage/Database.h"

namespace {

FieldView control(const DataEngine& i) { return i.d.db["gameSettings"]["honorRewardControl"]; }

}  // namespace

bool isHonorRewardsReady(const DataEngine& i) { return i.d.serverTime >= honorNextReward(i); }

Value honorNextReward(const DataEngine& i) { return i.d.db["playerInfo"]["honorNextReward"].GetNumber(); }

Value getHonorRankGemNumber(const DataEngine& i, Value place) { return rankPays(control(i), place, "Gem"); }

void getHonorRewards(DataEngine& i) {
  auto place = i.ranks.playerHonorRank();
  if (!isHonorRewardsReady(i) || !place) return;
  BSONObject gems{{"type", "gem"}, {"amount", getHonorRankGemNumber(i, *place)}};
  BSONObject rewards = i.loot().open(chest::honor, {gems});
  i.d.db["playerInfo"]["honorNextReward"] =
      safeAdd(i.d.serverTime, safeMultiply(control(i)["rewardPeriod"].GetNumber(24), kHour));
  i.goods.grant(rewards, "getHonorRewards", Goods::Telling::popup, chest::honor.picture);
}
