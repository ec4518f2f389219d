/*
 * Checks the arena's rules: the price of searching and attacking, the end of a period, the
 * player's place and the chest. The tests share one record at playerInfo.arena, and stand() sets
 * the place that the server would tell. Time moves when a test changes serverTime, and frame()
 * then does what has become due.
 */
#include "battle/BattleRules.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "core/Ranks.h"
#include "net/RemoteDatabaseX.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

struct ArenaTest : testing::Test {
  RulesGame game{player().Print()};
  DataEngine& i = game.i;
  Arena& arena = i.battle.arena;

  // Static, because it is called while the fixture's first member is being made.
  static BSONObject player() {
    BSONObject player = serverPlayer("grown");
    // The chest is due at once, and the period ends one tick after the start, so a single
    // ++serverTime crosses its end.
    player["playerInfo"]["arena"] = BSONObject{{"searchTimes", 1},
                                               {"attackTimes", 1},
                                               {"arenaCoin", 0},
                                               {"arenaNextReward", RulesGame::now},
                                               {"nextReset", RulesGame::now + 1}};
    return player;
  }
  Field record() { return i.d.db["playerInfo"]["arena"]; }
  void stand(Value place, Value size) {
    i.opponents.arenaMatchData = BSONObject{{"arenaRank", place}, {"arenaSize", size}};
  }
};

// attackTimes is the number of the attack to come. The first three cost sand, at palace level 5
// 500 for each number: 500, 1000, 1500. From the fourth on they cost gems, doubling each time up
// to 100: 2^4 = 16, 2^6 = 64, and 2^7 = 128 is cut to 100. The chances left are 4 minus the
// number, but not below 0. The huge number checks that the doubling doesn't overflow.
TEST_F(ArenaTest, AttacksGetDearerInAPeriod) {
  struct Case {
    Value attack, palaceLv;
    const Good& good;
    Value amount, chancesLeft;
  };
  for (const Case& one : {Case{1, 5, good::timeSand, 500, 3},
                          {2, 5, good::timeSand, 1000, 2},
                          {3, 5, good::timeSand, 1500, 1},
                          {3, 0, good::timeSand, 300, 1},
                          {4, 5, good::gem, 16, 0},
                          {6, 5, good::gem, 64, 0},
                          {7, 5, good::gem, 100, 0},
                          {4'000'000'000, 5, good::gem, 100, 0}}) {
    SCOPED_TRACE(one.attack);
    record()["attackTimes"] = one.attack;
    i.d.db["buildings"]["palaceLv"] = one.palaceLv;
    Lot price = arena.getArenaAttackCost().lots().at(0);
    EXPECT_EQ(price.good, &one.good);
    EXPECT_EQ(price.amount, one.amount);
    EXPECT_EQ(arena.chancesLeft(), one.chancesLeft);
  }
}

TEST_F(ArenaTest, WhoHasExactlyThePriceCanSearchButNotAttack) {
  stand(3, 4);
  Field sand = i.d.db["playerInfo"]["timeSand"]["curPoints"];
  sand.SetNumber(499);
  // The limits differ by one: 500 sand pay for a search, while an attack needs 501.
  EXPECT_TRUE(i.goods.lacking(arena.getArenaSearchCost()));
  sand.SetNumber(500);
  EXPECT_FALSE(i.goods.lacking(arena.getArenaSearchCost()));
  EXPECT_TRUE(attack::arena.whyNot(i));
  sand.SetNumber(501);
  EXPECT_FALSE(attack::arena.whyNot(i));

  // Without these settings there is no valid price, so both are refused however rich he is.
  i.d.db["gameSettings"].RemoveField("arenaControl");
  i.d.db["playerInfo"]["gem"] = 1'000'000;
  sand.SetNumber(1'000'000);
  EXPECT_TRUE(attack::arena.whyNot(i));
  EXPECT_TRUE(i.goods.lacking(arena.getArenaSearchCost()));
}

TEST_F(ArenaTest, APeriodEndsOnTime) {
  record()["attackTimes"] = 3;
  arena.frame();
  EXPECT_EQ(record()["attackTimes"], 3);
  ++i.d.serverTime;
  // The price already counts as in a new period before frame() has reset the record: 500, though
  // attackTimes still says 3.
  EXPECT_EQ(arena.getArenaAttackCost().lots().at(0).amount, 500);
  arena.frame();
  EXPECT_EQ(record()["attackTimes"], 1);
  // The next end is counted from the moment of the reset.
  EXPECT_EQ(record()["nextReset"], i.d.serverTime + 20 * kHour);
}

TEST_F(ArenaTest, PageAndRankingTellOnePlace) {
  i.d.username = "me";
  stand(40, 101);
  i.ranks.take(
      BSONObject(R"({"arenaRank": [{"username": "x", "rank": 1}, {"username": "me", "rank": 41}]})"));
  // stand() said 40, but the ranking that came later says 41, and the list follows it.
  EXPECT_EQ(arena.list()["arenaRank"], 41);
  // As long as the page and the ranking agree, nobody asks for the ranking again.
  ASSERT_FALSE(i.r.waiting(service::getRank));
  arena.take(BSONObject(R"({"request": "success", "oppPlayers": {"arenaRank": 30}})"));
  // The answer has brought a place other than the ranking's 41, so this frame asks for a new
  // ranking.
  arena.frame();
  EXPECT_EQ(arena.list()["arenaRank"], 30);
  EXPECT_TRUE(i.r.waiting(service::getRank));
}

TEST_F(ArenaTest, TheChestPaysByPlaceEveryEightHours) {
  const Value gems = i.goods.held(good::gem);
  arena.getArenaRewards();
  EXPECT_EQ(record()["arenaCoin"], 0) << "nobody knows his place yet";
  stand(80, 101);
  arena.getArenaRewards();
  // The second call comes before eight hours have passed and must pay nothing: 15 coins, 3 gems
  // and one reward on show are those of the first.
  arena.getArenaRewards();
  EXPECT_EQ(record()["arenaCoin"], 15);
  EXPECT_EQ(i.goods.held(good::gem), gems + 3);
  ASSERT_EQ(i.shell.rewards.size(), 1U);
  EXPECT_EQ(i.shell.rewards[0].chest, "arenaChest");
  EXPECT_EQ(i.shell.rewards[0].lots.size(), 10U);

  // One tick too early; the next one makes the chest ready.
  i.d.serverTime += 8 * kHour - 1;
  EXPECT_FALSE(arena.isArenaRewardsReady());
  ++i.d.serverTime;
  stand(2'000'000, 2'000'000);
  arena.getArenaRewards();
  // 15 from before and 5 for this place.
  EXPECT_EQ(record()["arenaCoin"], 20) << "a place beyond all bands";
}

}  // namespace
