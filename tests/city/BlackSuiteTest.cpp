/*
 * Tests the training of spies, the marches they are sent on and the loot these bring, partly on a
 * building in a grown city and partly on the bare loot formula. Training turns material and time
 * sand into spies, a march takes all of them at once and records their worth, and checkMarch()
 * pays it out when its time is over. Refusals convert to true, so EXPECT_FALSE around a call means
 * that it went through.
 */
#include "city/BlackSuite.h"

#include "engine/Random.h"
#include "tests/city/TestCity.h"

namespace {

struct BlackSuiteTest : testing::Test {
  TestCity game{"grown"};
  BlackSuite house{game.city.find(kind::blackSuite)};

  void SetUp() override {
    game.own(good::material, 10'000);
    game.own(good::timeSand, 10'000);
  }
  Value held(const Good& good) { return game.i.goods.held(good); }
};

TEST_F(BlackSuiteTest, TrainsAsManyAsThereIsRoomAndMoneyFor) {
  for (Value none : {0, -3}) EXPECT_TRUE(house.train(none));
  EXPECT_TRUE(house.train(16));
  ASSERT_FALSE(house.train(10));
  // There is room for 15, so 16 were refused. Ten cost 170 material and 17 time sand each, which
  // leaves room for five.
  EXPECT_EQ(house.spies(), 10);
  EXPECT_EQ(held(good::material), 10'000 - 1700);
  EXPECT_EQ(held(good::timeSand), 10'000 - 170);
  EXPECT_EQ(held(good::spyRoom), 5);
  EXPECT_TRUE(house.train(6));
  // Five spies cost 5 * 170 = 850, so one material less must refuse them all and exactly 850 must
  // do.
  game.own(good::material, 849);
  EXPECT_TRUE(house.train(5));
  game.own(good::material, 850);
  EXPECT_FALSE(house.train(5));
  EXPECT_EQ(held(good::material), 0);
}

TEST_F(BlackSuiteTest, PaysAMarchOnce) {
  EXPECT_EQ(house.march().key, "SpyNeedMore");
  ASSERT_FALSE(house.train(15));
  ASSERT_FALSE(house.march());
  EXPECT_EQ(house.spies(), 0);
  // Time sand weighs three times as much as material: 15 * (170 + 51) = 3,315.
  EXPECT_EQ(house.record()["marchValue"], 15 * (170 + 3 * 17));
  ASSERT_FALSE(house.train(2)) << "others can be trained meanwhile";
  EXPECT_EQ(house.march().key, "SpyMarchWait");

  const std::array goods{&good::money, &good::civilizationRes, &good::timeSand, &good::gem};
  const std::array fields{"oppLootMoney", "oppLootCivRes", "oppLootTimeSand", "oppLootGem"};
  std::array<Value, 4> before{};
  auto wait = [&](Value seconds) {  // without what the other buildings make
    // The clock moves first, so the amounts noted next already hold what the city made meanwhile,
    // and only the loot can add to them.
    game.i.d.serverTime += seconds * 1000;
    for (size_t n = 0; n < goods.size(); ++n) before[n] = held(*goods[n]);
    house.checkMarch();
  };
  // A march takes 14,400 seconds, four hours; one second less brings nothing.
  wait(14'399);
  EXPECT_EQ(game.at("battles.attackReports").Count(), 0);
  wait(1);
  ASSERT_EQ(game.at("battles.attackReports").Count(), 1);
  EXPECT_TRUE(game.i.badges.newAttackReport);
  FieldView report = game.at("battles.attackReports")[0];
  EXPECT_EQ(report["lostSpy"], 15);
  for (size_t n = 0; n < goods.size(); ++n) {
    EXPECT_GT(report[fields[n]], 0) << fields[n];
    EXPECT_EQ(held(*goods[n]), before[n] + report[fields[n]].GetNumber()) << fields[n];
  }
  const std::string events = game.events();
  EXPECT_TRUE(events.ends_with("gemFromSpy 0 " + report["oppLootGem"].Print() + '\n')) << events;
  EXPECT_EQ(events.find("GemFrom"), std::string::npos) << "the gems are told once" << events;
  // A later check must neither pay again nor touch the two spies trained during the march.
  wait(100'000);
  EXPECT_EQ(game.at("battles.attackReports").Count(), 1);
  EXPECT_EQ(house.spies(), 2);
}

TEST(SpyLoot, GrowsWithTheMarchAndStopsAtTheMostTimeSand) {
  const SpyLuck luck{{0.1f, 0.2f, 0}, {2, 1.5f, 1}, 9.9f};
  EXPECT_EQ(spyLoot(1000, luck, 5000), (SpyLoot{666, 65, 70, 9}));
  // The last argument caps only the time sand, 70 to 50 here. Gems do not depend on the worth of
  // the march: 9.9 gives 9 even for 0.
  EXPECT_EQ(spyLoot(1000, luck, 50), (SpyLoot{666, 65, 50, 9}));
  EXPECT_EQ(spyLoot(0, luck, 50), (SpyLoot{0, 0, 0, 9}));

  // The fixed seed makes the thousand draws the same on each run. A ratio of 150 allows a time
  // sand factor of up to 1.5.
  Random random(7);
  const BSONObject settings{{"spyTSRatio", 150}};
  for (int n = 0; n < 1000; ++n) {
    SpyLuck drawn = drawSpyLuck(random, settings);
    EXPECT_TRUE(drawn.factors[2] >= 0.6f && drawn.factors[2] <= 1.5f) << drawn.factors[2];
    SpyLoot loot = spyLoot(1000, drawn, 5000);
    EXPECT_TRUE(loot.gem >= 1 && loot.gem <= 10 && loot.money > 0 && loot.money <= 1601) << loot.money;
  }
}

}  // namespace
