/*
 * Opens the honour chest at chosen times and ranks and follows the gems, which grow only when the
 * rank is known and the period has run out.
 */
#include "core/HonorChest.h"

#include "core/Ranks.h"
#include "tests/core/RulesGame.h"

namespace {

TEST(HonorChest, OpensOnceAPeriodForAKnownPlace) {
  RulesGame game(R"({
    "playerInfo": {"gem": 10, "honorNextReward": 1800000000000}, "buildings": {},
    "gameSettings": {"honorRewardControl": {"rank1Min": 1, "rank1Max": 3, "rank1Gem": 9, "rank16Gem": 1,
                                            "rewardPeriod": 24}}})");
  DataEngine& i = game.i;
  auto gems = [&] { return game.at("playerInfo.gem").GetNumber(); };
  getHonorRewards(i);
  EXPECT_EQ(gems(), 10) << "nobody knows his place";

  // The reward time equals the current time, which already counts as due. Rank 3 is still inside
  // the first band, so 10 + 9 = 19 gems.
  i.ranks.take(BSONObject{{"playerHonorRank", 3}});
  getHonorRewards(i);
  EXPECT_EQ(gems(), 19);
  EXPECT_EQ(game.at("playerInfo.honorNextReward"), RulesGame::now + kDay);
  ASSERT_EQ(i.shell.rewards.size(), 1u);
  EXPECT_EQ(i.shell.rewards[0].chest, "honorChest");

  i.ranks.take(BSONObject{{"playerRank", BSONObject::arr()}});
  // One millisecond before the 24 hours are over nothing is paid. The next millisecond makes it
  // due.
  i.d.serverTime += kDay - 1;
  getHonorRewards(i);
  EXPECT_EQ(gems(), 19);
  i.d.serverTime += 1;
  i.ranks.take(BSONObject{{"playerHonorRank", 4}});
  getHonorRewards(i);
  EXPECT_EQ(gems(), 20) << "beyond all bands the last one pays";
}

}  // namespace
