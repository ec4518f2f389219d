// Orders of units: what they cost, what they lack, and what is taken and given for them.
#include "army/Training.h"

#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

// Runs the training rules on the account "grown", with prices and supplies replaced by round
// numbers, so that the expected costs can be worked out by hand.
struct Training : testing::Test {
  RulesGame game{serverPlayer("grown").Print()};
  DataEngine& i = game.i;

  void put(std::string_view path, Value number) { numberAt(i.d.db, path).SetNumber(number); }
  // Archers (lightInfantry) cost 100 money and 10 timeSand, riders (cavalry) 45 and 7. Money and
  // sand both last for exactly 100 archers. The city has room for 500 - 390 = 110 more, the map
  // for 50. The population is counted from the units owned, so a test that calls this again must
  // first put their numbers back.
  void SetUp() override {
    put("playerInfo.money.curPoints", 10'000);
    put("playerInfo.timeSand.curPoints", 1000);
    put("playerInfo.maxPopulation", 500);
    i.units.updateCurrentPopulation();  // 390
    for (auto [type, price, timeSand] : {std::tuple{"lightInfantry", 100, 10}, {"cavalry", 45, 7}}) {
      put("units." + std::string(type) + ".price", price);
      put("units." + std::string(type) + ".trainTime", timeSand);
    }
    put("playerInfo.rts.maxPopulation", 50);
    put("playerInfo.rts.currentPopulation", 0);
  }
  // The result is read right after start(), and the routine holds references to what lives in this
  // call. So army.train has to finish before start() returns.
  bool train(const TrainedArmy& army, TrainOrder order) {
    bool isTrained = false;
    game.platform.game().start([&]() -> Routine { isTrained = co_await army.train(i, army, order); });
    return isTrained;
  }
  // Writes each lot as its name and amount with a blank after both, so expected texts end in a
  // blank and no lots give an empty text.
  static std::string tell(const std::vector<Lot>& lots) {
    std::string all;
    for (const Lot& lot : lots) all += std::string(lot.good->name) + ' ' + std::to_string(lot.amount) + ' ';
    return all;
  }
};

TEST_F(Training, IsPricedPaidAndRefused) {
  // Places in kUnitTypes, which are also the places in a TrainOrder.
  constexpr int kArchers = 0, kRiders = 2, kPlanes = 4;
  // An order passes if it has a cost and lacks nothing. An empty cost stands for orders refused
  // for another reason than a shortage, so lacks is empty there too.
  struct Case {
    const char* what;
    const TrainedArmy& army;
    std::map<size_t, Value> order;
    int kingsMoney, councilSand;  // reductions in percent
    const char *cost, *lacks;     // no cost: it is refused whatever the player has
  };
  // Two types: 30 x 100 + 10 x 45 = 3450 money and 300 + 70 = 370 sand. With 10 percent off, one
  // archer costs 90 and one rider 40.5, which becomes 40: 130 together. With 95 percent off, 10
  // sand still come to 1; with 100 percent off, to 0. For 111 archers he lacks 11100 - 10000
  // money, 1110 - 1000 sand and 111 - 110 places.
  const Case cases[] = {
      {"two types",
       kCityArmy,
       {{kArchers, 30}, {kRiders, 10}},
       0,
       0,
       "money 3450 timeSand 370 population 40 ",
       ""},
      {"all that there is",
       kCityArmy,
       {{kArchers, 100}},
       0,
       0,
       "money 10000 timeSand 1000 population 100 ",
       ""},
      {"each type is rounded alone, halves to the even number",
       kCityArmy,
       {{kArchers, 1}, {kRiders, 1}},
       10,
       0,
       "money 130 timeSand 17 population 2 ",
       ""},
      {"cheap sand", kCityArmy, {{kArchers, 1}}, 0, 95, "money 100 timeSand 1 population 1 ", ""},
      {"no sand", kCityArmy, {{kArchers, 110}}, 50, 100, "money 5500 timeSand 0 population 110 ", ""},
      {"too much of each",
       kCityArmy,
       {{kArchers, 111}},
       0,
       0,
       "money 11100 timeSand 1110 population 111 ",
       "money 1100 timeSand 110 population 1 "},
      {"the map has its own room",
       kMapArmy,
       {{kArchers, 51}},
       0,
       0,
       "money 5100 timeSand 510 mapRoom 51 ",
       "mapRoom 1 "},
      {"on the map",
       kMapArmy,
       {{kArchers, 20}, {kRiders, 30}},
       0,
       0,
       "money 3350 timeSand 410 mapRoom 50 ",
       ""},
      {"nothing", kCityArmy, {}, 0, 0, "", ""},
      {"fewer than none", kCityArmy, {{kArchers, 5}, {kRiders, -4}}, 0, 0, "", ""},
      {"a locked type", kCityArmy, {{kPlanes, 1}}, 0, 0, "", ""},
  };
  for (const Case& c : cases) {
    SCOPED_TRACE(c.what);
    // The case before may have spent something, so supplies and room are set anew. The two
    // reductions aren't part of SetUp and follow here for each case.
    SetUp();
    put("playerInfo.policyBuff.trainMoneyBuff", c.kingsMoney);
    put("playerInfo.policyBuff.trainTSBuff", c.councilSand);
    TrainOrder order{};
    for (auto [type, count] : c.order) order[type] = count;
    Refusal why = whyNotTrain(i, c.army, order);
    std::vector<Lot> cost = trainCost(i, c.army, order).cost.lots();
    // What trainCost() tells of an order that can't be placed is left open.
    if (*c.cost) {
      EXPECT_EQ(tell(cost), c.cost);
    }
    EXPECT_EQ(tell(why.lacks), c.lacks);

    Value money = i.goods.held(good::money), sand = i.goods.held(good::timeSand);
    std::vector<Value> before;
    for (std::string_view type : kUnitTypes) before.push_back(i.goods.held(*c.army.unit, type));
    bool mayTrain = *c.cost && !*c.lacks;
    // whyNotTrain() was asked beforehand, and train() must come to the same answer.
    EXPECT_EQ(train(c.army, order), mayTrain);
    EXPECT_EQ(!why, mayTrain);
    // The lots come in a fixed order, money first and then sand. They are looked up only if the
    // order passes, so an empty cost is never indexed.
    EXPECT_EQ(money - i.goods.held(good::money), mayTrain ? cost[0].amount : 0);
    EXPECT_EQ(sand - i.goods.held(good::timeSand), mayTrain ? cost[1].amount : 0);
    for (size_t type = 0; type < before.size(); ++type) {
      Value& own = before[type];
      // Types that weren't ordered are checked as well: their place in the order is 0, so their
      // number must stay.
      EXPECT_EQ(i.goods.held(*c.army.unit, kUnitTypes[type]) - own, mayTrain ? order[type] : 0);
      // Takes the new units away again, so that the next SetUp() counts 390 people.
      numberAt(i.d.db, c.army.unit->path, kUnitTypes[type]).SetNumber(own);
    }
  }
}

TEST_F(Training, IsToldToWhoCountsIt) {
  std::string done;
  i.deeds.done.connect([&](const Done& what) {
    done += std::string(what.deed.name) + ' ' + std::to_string(what.amount) + ' ';
  });
  game.events();
  // Three archers and two riders: 300 + 90 = 390 money and 30 + 14 = 44 sand, which are the two
  // numbers in the events. The deed counts units, not types, hence 5, and the population goes from
  // 390 to 395.
  EXPECT_TRUE(train(kCityArmy, {{3, 0, 2}}));
  EXPECT_EQ(done, "trainUnits 5 ");
  EXPECT_TRUE(game.events().ends_with("TrainCost Train 390\nTrainCost Train 44\n"));
  EXPECT_TRUE(i.sync.isDue());
  EXPECT_EQ(game.at("playerInfo.currentPopulation"), 395);
}

// An order that somebody has the room for is still refused in a city with too many people.
TEST_F(Training, WaitsWhileTheCityIsOverfull) {
  put("playerInfo.maxPopulation", 380);
  // 390 people and one more are 391, which is 11 above 380. What is lacking includes the excess
  // that was there before the order.
  EXPECT_EQ(tell(whyNotTrain(i, kCityArmy, {{1}}).lacks), "population 11 ");
  put("playerInfo.maxPopulation", 391);
  // This fills the last place, 391 of 391, so the same order fails when it comes again.
  EXPECT_TRUE(train(kCityArmy, {{1}}));
  EXPECT_FALSE(train(kCityArmy, {{1}})) << "the second press";
}

TEST_F(Training, FollowsTheRulesOfAnArmysRow) {
  // An army made up for this test, with its settings opposite to what the cases above show for the
  // city: it pays in material, takes no room and gets no reduction.
  const TrainedArmy guards{.record = "units.#",
                           .unit = &good::unit,
                           .money = &good::material,
                           .timeSand = &good::timeSand,
                           .room = &good::population,
                           .needsRoom = false,
                           .isReduced = false,
                           .whyNot = [](const DataEngine& i) {
                             return i.d.db["playerInfo"]["gem"] == 0 ? Refusal{Refusal::locked} : Refusal{};
                           }};
  put("playerInfo.policyBuff.trainMoneyBuff", 50);
  put("playerInfo.maxPopulation", 10);
  // Half price and a full city both leave it alone: 3 x 100 material, 3 x 10 sand and no lot for
  // population.
  EXPECT_EQ(tell(trainCost(i, guards, {{3}}).cost.lots()), "material 300 timeSand 30 ");
  // The row's own whyNot is enough to refuse an order that he could pay.
  put("playerInfo.gem", 0);
  EXPECT_FALSE(train(guards, {{3}}));
  put("playerInfo.gem", 1);
  EXPECT_TRUE(train(guards, {{3}}));
}

}  // namespace
