/*
 * Plays expeditions by their rules alone, with a clock that the tests move by hand. A test sets
 * the opponents with meet, gives an army with train and starts, and from then on each call of pass
 * moves the time and runs one frame, in which the expedition takes up what is due. The outcome of
 * a battle is settled when it is fought, but the player gets to know it ten seconds later, and
 * many checks look into that gap. Opponents are either unbeatable or without units, so no result
 * depends on chance.
 */
#include "army/Training.h"
#include "battle/BattleRules.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Opponents.h"
#include "net/RemoteDatabaseX.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

struct ExpeditionTest : testing::Test {
  // Has to stay the first member: i and expedition refer into it, and members are initialised in
  // the order of their declaration.
  RulesGame game{player().Print()};
  DataEngine& i = game.i;
  Expedition& expedition = i.battle.expedition;

  // A grown player whose expedition can start at once, with 1,000 gems, none of the units that go
  // on it, and 23 hours until the paid reopenings are counted anew.
  static BSONObject player() {
    BSONObject player = serverPlayer("grown"), units = BSONObject::obj();
    for (std::string_view type : kUnitTypes) units[type] = BSONObject{{"own", 0}};
    player["playerInfo"]["gem"] = 1000;
    player["playerInfo"]["expedition"] = BSONObject{{"units", units},
                                                    {"nextAvailable", RulesGame::now},
                                                    {"nextReset", RulesGame::now + 23 * kHour},
                                                    {"gemResetTimes", 0}};
    return player;
  }
  // Who is strong beats anybody; who is not has no units.
  void meet(const std::vector<bool>& strong) {
    BSONObject list = BSONObject::obj();
    for (size_t n = 0; n < strong.size(); ++n) {
      BSONObject units = FieldView(i.d.db)["units"];
      for (std::string_view type : kUnitTypes) units[type]["own"] = strong[n] ? 100'000 : 0;
      // The number in the name is the index that fought, hasChest and isLost are asked for.
      list["opponent" + std::to_string(n)] = BSONObject{{"units", units}};
    }
    i.opponents.expeditionOppList = list;
  }
  // Only writes the number, without an order or a price.
  void train() { i.d.db["playerInfo"]["expedition"]["units"]["heavyInfantry"]["own"] = 100; }
  Value army() { return expedition.army()["heavyInfantry"]["own"].GetNumber(); }
  void pass(Value milliseconds) {
    i.d.serverTime += milliseconds;
    expedition.frame();
  }
};

TEST_F(ExpeditionTest, HisArmyNeedsMoneyAndNoRoom) {
  // Without equipment the plain prices hold: 346 and 59 for each unit, so 34,600 and 5,900 for a
  // hundred.
  i.d.db["playerInfo"]["equipmentBuff"] = BSONObject::obj();
  TrainOrder order{};
  order["heavyInfantry"] = 100;
  auto lots = trainCost(i, kExpeditionArmy, order).cost.lots();
  ASSERT_EQ(lots.size(), 2U);
  EXPECT_EQ(lots[0].amount, 34'600);
  EXPECT_EQ(lots[1].amount, 5'900);
}

TEST_F(ExpeditionTest, OneBattleAfterTheOtherIsWon) {
  i.d.db["playerInfo"]["nation"] = "FR";
  // enter and startBattle give back a reason against it, so false means that he may go.
  EXPECT_FALSE(expedition.enter());
  EXPECT_TRUE(i.r.waiting(service::getExpeditionMatch, BSONObject{{"nation", "FR"}}));
  meet({false, false, false});
  EXPECT_TRUE(expedition.startBattle()) << "there is no army";
  train();
  ASSERT_FALSE(expedition.startBattle());
  // It is closed from the start of the first battle and not from the end of the last.
  EXPECT_EQ(game.at("playerInfo.expedition.nextAvailable"), i.d.serverTime + 23 * kHour);
  // This frame fights the first battle, and its ten seconds count from here. At 9,999 milliseconds
  // nothing has changed, at 10,000 the chest is there and the second battle is fought.
  expedition.frame();
  pass(9'999);
  EXPECT_FALSE(expedition.hasChest(0));
  EXPECT_FALSE(expedition.fought(1));
  pass(1);
  EXPECT_TRUE(expedition.hasChest(0));
  EXPECT_TRUE(expedition.fought(1));
  EXPECT_GT(army(), 0);
  pass(10'000);
  EXPECT_EQ(expedition.status(), Expedition::over);
  EXPECT_EQ(army(), 0) << "after the last victory they go home";
  pass(10'000);
  // Asking twice for chest 1, or for a chest 3 that doesn't exist, must bring nothing, so five
  // calls make three rewards.
  for (size_t n : {0, 1, 1, 2, 3}) expedition.claimRewards(n);
  EXPECT_EQ(i.shell.rewards.size(), 3U);
  // Nothing was lost, so there is no army to bring back.
  EXPECT_FALSE(i.gemUsage.gemRequest("expeditionResurrect", "ResurrectHint"));

  expedition.prepare();
  train();
  EXPECT_TRUE(expedition.startBattle()) << "it is closed for a day";
}

TEST_F(ExpeditionTest, WhoLeavesTakesTheChestsThatHeHasWonAndNotYetOpened) {
  meet({false, false, true});
  train();
  ASSERT_FALSE(expedition.startBattle());
  expedition.frame();
  pass(10'000);
  expedition.claimRewards(0);
  int came = 0;
  i.goods.came.connect([&](const Lot&) { ++came; });
  // The first chest has been opened, so whatever comes now belongs to the second battle, which is
  // won but not yet shown.
  expedition.claimAll();
  EXPECT_GT(std::exchange(came, 0), 0) << "that of the battle under way";
  pass(10'000);
  expedition.claimRewards(1);
  expedition.claimAll();
  EXPECT_EQ(came, 0) << "it comes once, and the third battle is lost";
}

TEST_F(ExpeditionTest, GemsBringTheArmyBackToTheSameBattle) {
  meet({false, true, false});
  train();
  ASSERT_FALSE(expedition.startBattle());
  expedition.frame();
  pass(10'000);
  // The lost second battle is fought in the same frame that ends the first, so the army is gone at
  // once. knownArmy keeps the units until the defeat has been shown.
  EXPECT_EQ(expedition.status(), Expedition::over);
  EXPECT_EQ(army(), 0);
  EXPECT_GT(expedition.knownArmy()["heavyInfantry"]["own"], 0) << "he doesn't know yet";
  expedition.claimRewards(0);
  pass(10'000);
  EXPECT_EQ(expedition.knownArmy()["heavyInfantry"]["own"], 0);
  ASSERT_TRUE(expedition.isLost(1));
  const Value price = expedition.getExpeditionResurrectPrice();
  EXPECT_EQ(price, 37);
  // Twice, so that the second defeat can be bought off like the first and at the same price. One
  // gem too few changes nothing, and the exact price is enough.
  for (int time = 0; time < 2; ++time) {
    i.d.db["playerInfo"]["gem"] = price - 1;
    ASSERT_TRUE(i.gemUsage.gemRequest("expeditionResurrect", "ResurrectHint"));
    EXPECT_FALSE(i.gemUsage.doGemUsage());
    EXPECT_EQ(army(), 0);
    i.d.db["playerInfo"]["gem"] = price;
    ASSERT_TRUE(i.gemUsage.gemRequest("expeditionResurrect", "ResurrectHint"));
    EXPECT_TRUE(i.gemUsage.doGemUsage());
    EXPECT_EQ(i.goods.held(good::gem), 0);
    EXPECT_EQ(army(), 100);
    // The army is back at once, but the battle is fought again only after half a second.
    pass(499);
    EXPECT_FALSE(expedition.fought(1));
    pass(1);
    EXPECT_TRUE(expedition.fought(1));
    pass(10'000);
    EXPECT_TRUE(expedition.isLost(1)) << "lost again in the same place";
  }
  EXPECT_FALSE(expedition.hasChest(0)) << "it stays open";
  expedition.confirmQuit();
  EXPECT_FALSE(expedition.opponents());
}

TEST_F(ExpeditionTest, SixTimesADayItCanBeReopened) {
  Field record = i.d.db["playerInfo"]["expedition"];
  Value before = 0;
  for (int n = 0; n < 6; ++n) {
    i.d.db["playerInfo"]["gem"] = 10'000;
    // Closed for the same 22 hours each time, so the price can rise only by the number of
    // reopenings.
    record["nextAvailable"] = i.d.serverTime + 22 * kHour;
    const Value price = i.gemUsage.price("clearExpeditionCD");
    EXPECT_GT(price, before);
    before = price;
    ASSERT_TRUE(i.gemUsage.gemRequest("clearExpeditionCD", "GemRequestGeneral"));
    ASSERT_TRUE(i.gemUsage.doGemUsage());
    EXPECT_EQ(record["nextAvailable"], 0);
  }
  record["nextAvailable"] = i.d.serverTime + 24 * kHour;
  EXPECT_FALSE(i.gemUsage.gemRequest("clearExpeditionCD", "GemRequestGeneral"));
  // This reaches nextReset, so the count starts anew. nextAvailable lies an hour further on, so
  // the expedition is still closed and there is something to buy.
  i.d.serverTime += 23 * kHour;
  EXPECT_TRUE(i.gemUsage.gemRequest("clearExpeditionCD", "GemRequestGeneral"));
}

}  // namespace
