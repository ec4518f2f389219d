/*
 * Changes a small player's goods through Goods and compares the amounts, log events, toasts and
 * sync marks that result. Credits and plain deductions come first, then rewards and messages, then
 * costs that are paid with an effect, and last the deductions for what was spent elsewhere. The
 * fixture plays the server's side itself, so each immediate report ends up in a string. Within a
 * test the cases share one player and run in order, so many expected numbers build on the case
 * before.
 */
#include "core/Goods.h"

#include "core/Sync.h"
#include "tests/core/RulesGame.h"

namespace {

// The fixture is its own Reporter and hands itself to goods. As reports is declared after goods,
// the constructor of Goods may keep the reference but must not report through it yet.
struct GoodsTest : testing::Test, Reporter {
  RulesGame game{R"({
    "playerInfo": {
      "money": {"curPoints": 900, "maxPoints": 1000}, "material": {"curPoints": 50, "maxPoints": 1000},
      "timeSand": {"curPoints": 0, "maxPoints": 9000}, "civilizationRes": {"curPoints": 70, "maxPoints": 90},
      "gem": 30, "prestige": 800, "arena": {"arenaCoin": 4}, "currentPopulation": 20, "maxPopulation": 50,
      "vip": {"currentPoints": 1, "vipNextRefresh": 9},
      "items": {"box1": 0}, "pvpData": {"currentStamina": 95, "usedStamina": 1},
      "king": {"sceptrePurple": 1, "policy": {"dailyLoot": 1, "nextLootReset": 4000000000000}, "policyItems": {"spicesBlue": 1}}},
    "battles": {"gloryMedals": 100},
    "scrolls": {"upgrading": true, "scroll18": {"lv1Count": 2}}, "items": {"item1": {"count": 2, "getCount": 7}},
    "units": {"cavalry": {"own": 10, "unitPhase": 1}, "broArmy": {"own": 5}},
    "Units": {"Chariot": {"population": 2}},
    "buildings": {"palaceLv": 3},
    "gameSettings": {"pvpControl": {"maxStamina": 100}}})"};
  DataEngine& i = game.i;
  Goods goods{i, *this};

  std::string reports;
  void updateGem(std::string syncKey, Value usedGem) override {
    report(syncKey, "gem " + std::to_string(usedGem));
  }
  void uploadSyncData(std::string syncKey, BSONObject reduceData) override {
    report(syncKey, reduceData.Print());
  }
  void updateVIPPoints() override { reports += "vip\n"; }
  // The sync key has to be noted with the current time before anything is told under it. A device
  // that didn't know its own key would take the price a second time when the server sends it back.
  void report(const std::string& syncKey, const std::string& text) {
    EXPECT_EQ(i.ramSynckeys[syncKey], RulesGame::now);
    reports += text + '\n';
  }

  using Amounts = std::map<std::string, Value>;
  void expect(const Amounts& amounts) {
    for (const auto& [path, amount] : amounts) EXPECT_EQ(game.at(path), amount) << path;
  }
};

TEST_F(GoodsTest, AmountsStayWithinWhatThePlayerCanKeep) {
  const struct {
    const char* what;
    void (*change)(Goods&);
    Amounts after;
    std::string events = "";
  } cases[] = {
      {"over the cap",
       [](Goods& g) { g.incMoney(250); },
       {{"playerInfo.money.curPoints", 1000}},
       "incMoney Plus 250\n"},
      {"into debt",
       [](Goods& g) { g.incMoney(-1500); },
       {{"playerInfo.money.curPoints", -500}},
       "incMoney Minus -1500\n"},
      {"out of debt",
       [](Goods& g) { g.incMoney(599); },
       {{"playerInfo.money.curPoints", 99}},
       "incMoney Plus 599\n"},
      {"too little to tell", [](Goods& g) { g.incMoney(99); }, {{"playerInfo.money.curPoints", 198}}},
      {"sand is told from 500 on",
       [](Goods& g) { g.incTimeSand(499); },
       {{"playerInfo.timeSand.curPoints", 499}}},
      {"gems", [](Goods& g) { g.incGem(10); }, {{"playerInfo.gem", 40}}},
      {"no debt of gems", [](Goods& g) { g.incGem(-50); }, {{"playerInfo.gem", 0}}, "incGem Minus -50\n"},
      {"arena coins",
       [](Goods& g) { g.incArenaCoin(1); },
       {{"playerInfo.arena.arenaCoin", 5}},
       "IncArenaCoin Inc 1\n"},
      {"stamina", [](Goods& g) { g.incStamina(10); }, {{"playerInfo.pvpData.currentStamina", 100}}},
      {"too dear",
       [](Goods& g) { EXPECT_FALSE(g.decMaterial(51)); },
       {{"playerInfo.material.curPoints", 50}}},
      {"just enough",
       [](Goods& g) { EXPECT_TRUE(g.decMaterial(50)); },
       {{"playerInfo.material.curPoints", 0}}},
      {"no gain by spending", [](Goods& g) { EXPECT_FALSE(g.decHonor(-9)); }, {{"battles.gloryMedals", 100}}},
  };
  for (const auto& [what, change, after, events] : cases) {
    SCOPED_TRACE(what);
    change(goods);
    expect(after);
    EXPECT_EQ(game.events(), events);
  }

  // The cap now lies below the 198 that are held, so the vacancy is 100 - 198 = -98. Even an
  // increase by 0 then cuts the amount down to the cap.
  i.d.db["playerInfo"]["money"]["maxPoints"] = 100;
  EXPECT_EQ(goods.resourceVacancy(good::money), -98);
  goods.incMoney(0);
  expect({{"playerInfo.money.curPoints", 100}});

  goods.incChest(3);
  // How three chests divide among box1 and box2 is not fixed, so only their sum can be compared.
  EXPECT_EQ(game.at("playerInfo.items.box1").GetNumber() + game.at("playerInfo.items.box2").GetNumber(), 3);
}

TEST_F(GoodsTest, RewardsAreCreditedCountedAndTold) {
  const struct {
    const char* reward;
    Amounts after;
    std::string toast;
  } cases[] = {
      {R"({"type":"money","amount":50})", {{"playerInfo.money.curPoints", 950}}, "Gold +50"},
      {R"({"type":"gem","amount":5})", {{"playerInfo.gem", 35}}, "Gems +5"},
      {R"({"type":"policyItem","slotID":"spices","slotQuality":"Blue","slotCount":2})",
       {{"playerInfo.king.policyItems.spicesBlue", 3}, {"playerInfo.king.policy.dailyLoot", 51}},
       "Blue - Spices +2"},
      {R"({"type":"equipmentItem","slotID":"iron","slotQuality":"Orange","slotCount":1})",
       {{"playerInfo.king.equipmentItems.ironOrange", 1}, {"playerInfo.king.equipment.dailyLoot", 625}},
       "Orange - Iron +1"},
      {R"({"type":"sceptre","slotID":"sceptre","slotQuality":"Purple","slotCount":3})",
       {{"playerInfo.king.sceptrePurple", 4},
        {"playerInfo.king.dailySceptrePurpleLoot", 3},
        {"playerInfo.king.totalSceptrePurpleLoot", 3}},
       "Purple - Scepter +3"},
      {R"({"type":"pearl","slotID":"pearl","slotQuality":"","slotCount":1})",
       {{"playerInfo.king.policyItems.pearl", 1},
        {"playerInfo.king.policy.dailyPearlLoot", 1},
        {"playerInfo.king.policy.dailyLoot", 51}},
       "Pearl +1"},
  };
  for (const auto& [reward, after, toast] : cases) {
    SCOPED_TRACE(reward);
    EXPECT_EQ(goods.grant(BSONObject(reward), "test", Goods::Telling::toasts).Count(), 0);
    expect(after);
    EXPECT_EQ(game.toasts(), "You received " + toast + "\n");
  }

  // A list goes on after records that can't be credited, and gives these back.
  BSONObject rewards(R"([{"type":"scroll","index":"scroll18","amount":9}, {"type":"item","index":"item1"},
                         {"type":"item","index":"item2"}, {"type":"crown","amount":1}, {"type":"gem","amount":-5},
                         {"type":"gem"}, {"type":"item"}, {"type":"scroll","index":"upgrading"},
                         {"type":"sceptre","slotQuality":"Pink","slotCount":1}, {"type":"gem","amount":1}])");
  // Empties the marks left by the single rewards above, so that the counts at the end belong to
  // the list alone.
  i.sync.take();
  XSONObject refused = goods.grant(rewards, "test");
  EXPECT_EQ(refused.Count(), 6) << refused;
  expect({{"scrolls.scroll18.lv1Count", 3},
          {"scrolls.scroll18.scrollStatus", 1},
          {"items.item1.count", 3},
          {"items.item1.getCount", 8},
          {"items.item2.count", 1},
          {"playerInfo.gem", 36}});
  EXPECT_TRUE(game.at("scrolls.upgrading").b());
  EXPECT_EQ(game.toasts(), "");
  EXPECT_EQ(i.sync.marked().entries.at("items").size(), 2u);
  EXPECT_EQ(i.sync.marked().entries.at("scrolls").size(), 1u);
}

TEST_F(GoodsTest, MessagesBringAmountsOfEachKind) {
  game.events();
  // The kinds are handled in a fixed order, money, gems, VIP points and chests, and not in the
  // order of the record. 20 gold are too few for an incMoney event, but the message's own event is
  // still written.
  goods.grantMessage(BSONObject(R"({"chest":2,"gem":50,"vipPoints":4,"money":20})"));
  expect({{"playerInfo.money.curPoints", 920},
          {"playerInfo.gem", 80},
          {"playerInfo.vip.currentPoints", 5},
          {"playerInfo.vip.vipNextRefresh", 0}});
  EXPECT_EQ(game.toasts(), "VIP points +4\n");
  EXPECT_EQ(reports, "vip\n");
  EXPECT_EQ(
      game.events(),
      "MsgRewardsMoney 0 20\nincGem Plus 50\nMsgRewardsGem 0 50\nVIPPointsInc Inc 4\nMsgRewardsChest 0 2\n");
}

TEST_F(GoodsTest, ACostIsPaidWholeOrNotAtAll) {
  // Only there to supply a field that doesn't exist, as happens when the settings lack a price.
  // Such a price must count as unknown and never as free.
  FieldView price = game.at("gameSettings");
  const struct {
    const char* what;
    Cost cost;
    std::vector<std::pair<std::string_view, Value>> missing;
  } cases[] = {
      {"nothing", {}, {}},
      {"all there is", {{good::gem, 30}, {good::item, "item1", 2}, {good::palaceLevel, 3}}, {}},
      {"twice the same", {{good::money, 600}, {good::gem, 10}, {good::money, 500}}, {{"money", 200}}},
      {"an unknown price", {{good::gem, price["price"]}}, {{"gem", Cost::unknown}}},
      {"a negative price", {{good::gem, -5}, {good::gem, 5}}, {{"gem", Cost::unknown}}},
      {"conditions",
       {{good::playerLevel, 3}, {good::playerLevel, 2}, {good::population, 20}, {good::population, 20}},
       {{"playerLevel", 1}, {"population", 10}}},
      {"no unit of the player's", {{good::money, 5}, {good::unit, "broArmy", 1}}, {{"unit", 1}}},
  };
  for (const auto& [what, cost, missing] : cases) {
    SCOPED_TRACE(what);
    std::vector<std::pair<std::string_view, Value>> found;
    for (const Lot& lot : goods.missing(cost)) found.emplace_back(lot.good->name, lot.amount);
    EXPECT_EQ(found, missing);

    std::string before = i.d.db.Print();
    bool effect = false;
    // Stands for a purchase that breaks off after payment. The exception has to come through to
    // the caller, and the player's data must print exactly as before.
    auto failing = [&] {
      effect = true;
      throw std::runtime_error("no");
    };
    if (missing.empty())
      EXPECT_THROW(goods.spend(cost, "test", failing), std::runtime_error);
    else
      EXPECT_FALSE(goods.spend(cost, "test", failing));
    EXPECT_EQ(effect, missing.empty());
    EXPECT_EQ(i.d.db.Print(), before);
  }
  // Empty even for the costs that were payable, so a report may only go out once the effect has
  // succeeded. What the server has been told could not be rolled back here.
  EXPECT_EQ(reports, "");
}

TEST_F(GoodsTest, TheServerIsToldAtOnceOfWhatTheHeartbeatWouldTellTooLate) {
  Cost bet{{good::money, 100}};
  // Money alone would wait for the heartbeat. This flag makes the same 100 go out immediately.
  bet.tellAtOnce = true;
  const struct {
    const char* what;
    Cost cost;
    std::string reports;
  } cases[] = {
      {"waits for the heartbeat", {{good::money, 100}, {good::item, "item1", 1}}, ""},
      {"gems", {{good::gem, 12}, {good::money, 1}}, "gem 12\n"},
      {"a bet", bet,
       R"({"resource":{"money":100}})"
       "\n"},
      {"an arena",
       {{good::material, 5}, {good::honor, 7}},
       R"({"resource":{"material":5},"honor":7})"
       "\n"},
      {"an attack",
       {{good::stamina, 2}},
       R"({"usedStamina":2})"
       "\n"},
      {"a free attack", {{good::stamina, 0}}, ""},
      {"troops",
       {{good::unit, "cavalry", 4}},
       R"({"units":{"cavalry":{"own":4}}})"
       "\n"},
  };
  for (const auto& [what, cost, expected] : cases) {
    EXPECT_TRUE(goods.spend(cost, "test"));
    EXPECT_EQ(std::exchange(reports, ""), expected) << what;
  }
  // What all the cases leave together: 900 - 100 - 1 - 100 = 699 gold. Four cavalry free 4 * 2 = 8
  // places, the 2 coming from the Chariot entry in Units, so the population falls from 20 to 12.
  expect({{"playerInfo.money.curPoints", 699},
          {"playerInfo.pvpData.currentStamina", 93},
          {"playerInfo.pvpData.usedStamina", 3},
          {"units.cavalry.own", 6},
          {"playerInfo.currentPopulation", 12}});
}

TEST_F(GoodsTest, WhatWasSpentElsewhereIsTakenHereToo) {
  // This has been spent already, so nothing is refused and amounts may go below zero: 900 - 1000 =
  // -100 gold, and 30 - 10 - 25 = -5 gems because both gem fields count. Unknown names are passed
  // over, and broArmy keeps its 5. A scroll the player doesn't have starts from 0 and ends at -2.
  goods.reduce(
      BSONObject(R"({"resource":{"money":1000,"nothing":5}, "honor":1, "tsCost":2, "gem":10, "usedGem":25,
    "usedStamina":2, "scroll":{"scroll18":1,"scroll99":2}, "item":{"item1":5}, "compoundScroll":5, "more":1,
    "units":{"cavalry":{"own":4},"broArmy":{"own":3}}})"));
  expect({{"playerInfo.money.curPoints", -100},
          {"battles.gloryMedals", 99},
          {"playerInfo.timeSand.curPoints", -2},
          {"playerInfo.gem", -5},
          {"playerInfo.pvpData.currentStamina", 93},
          {"playerInfo.pvpData.usedStamina", 3},
          {"scrolls.scroll18.lv1Count", 1},
          {"scrolls.scroll99.lv1Count", -2},
          {"items.item1.count", -3},
          {"units.cavalry.own", 6},
          {"units.broArmy.own", 5},
          {"playerInfo.currentPopulation", 12}});
  EXPECT_TRUE(i.sync.marked().refreshKeys.contains("Units"));
}

}  // namespace
