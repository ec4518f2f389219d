/*
 * Checks what a player is paid for the time he was away, when a money print pays out, what a save
 * notes down and how lost goods come back. The fixture builds a small game: leave() dates the last
 * visit back from a fixed present, and comeBack() books the offline income and reads five stocks.
 * Within a test the server time is moved by hand and earlier payments stay in the tree, so the
 * order of the steps matters.
 */
#include "core/TimeService.h"

#include "core/Sync.h"
#include "tests/core/RulesGame.h"

namespace {

// Who has a bank, a factory, a laboratory and a palace of level 1, and was last seen `away` ago.
struct TimeServiceTest : testing::Test {
  // Building 6 is of level 0, so its 99 must show up in no expected sum although its harvest time
  // has passed. Building 9 has no income in the table, and buildingCount is a plain number among
  // the buildings that must not disturb the sums.
  RulesGame game{R"({
    "playerInfo": {"money": {"curPoints": 0, "maxPoints": 1000000}, "material": {"curPoints": 0, "maxPoints": 1000000},
                   "timeSand": {"curPoints": 0, "maxPoints": 1000000},
                   "civilizationRes": {"curPoints": 0, "maxPoints": 1000000}, "pvpData": {"currentStamina": 50}},
    "buildings": {"buildingCount": 9, "1": {"type": "Bank", "lv": 1}, "2": {"type": "Factory", "lv": 1},
                  "4": {"type": "EvolutionLab", "lv": 1}, "5": {"type": "Palace", "lv": 1},
                  "6": {"type": "Bank", "lv": 0, "harvestTime": 5, "harvestMoney": 99}, "9": {"type": "Camp", "lv": 3}},
    "Buildings": {"Bank": {"lv1": {"auto": 100}}, "Factory": {"lv1": {"auto": 100}},
                  "EvolutionLab": {"lv1": {"auto": 10}}, "Palace": {"lv1": {"auto": 1}}},
    "gameSettings": {"pvpControl": {"maxStamina": 100, "staminaRecMin": 6}},
    "councils": {"current": {"policies": {"policy12": {}, "policy10": {}}}}, "battles": {}})"};
  DataEngine& i = game.i;

  void leave(Value away) { i.d.db["playerInfo"]["lastServerTime"] = RulesGame::now - away; }
  // Money, material, civilisation resource, time sand and stamina after the return.
  std::array<Value, 5> comeBack() {
    i.t.updateOfflineIncome();
    auto stock = [&](const char* what) { return game.at("playerInfo")[what]["curPoints"].GetNumber(); };
    return {stock("money"), stock("material"), stock("civilizationRes"), stock("timeSand"),
            game.at("playerInfo.pvpData.currentStamina").GetNumber()};
  }
};

TEST_F(TimeServiceTest, BuildingsPayForAnAbsence) {
  const XSONObject start = i.d.db;
  // Bank, factory and laboratory pay per whole minute, the palace per whole second: an hour gives
  // 60 * 100, 60 * 100, 60 * 10 and 3600 * 1. Stamina gains 1 every 6 minutes, so 50 becomes 60.
  // Ten days would give 14,400 * 100 = 1,440,000 money, which is cut at maxPoints.
  const struct {
    const char* what;
    Value away;
    std::function<void(Field playerInfo, Field policy12)> given;
    std::array<Value, 5> expected;
  } cases[] = {
      {"an hour", kHour, {}, {6000, 6000, 600, 3600, 60}},
      {"less than a minute", 59'999, {}, {0, 0, 0, 59, 50}},
      {"ten days, up to what fits", 240 * kHour, {}, {1'000'000, 1'000'000, 144'000, 864'000, 100}},
      {"never seen before", RulesGame::now, {}, {0, 0, 0, 0, 50}},
      {"seen in the future", -kHour, {}, {0, 0, 0, 0, 50}},
      {"boosted for a third of the time",
       kHour,
       [](Field playerInfo, Field) {
         // The boost covers the first 20 of the 60 minutes. Money and material count double in it,
         // 6000 + 2000, but civilisation resource and time sand count threefold: 600 + 2 * 200 and
         // 3600 + 2 * 1200.
         for (const char* what : {"money", "material", "civilizationRes", "timeSand"})
           playerInfo[what]["doubleUntil"] = RulesGame::now - 40 * kMinute;
       },
       {8000, 8000, 1000, 6000, 60}},
      {"a policy for the last 40 minutes",
       kHour,
       [](Field, Field policy) {
         // Only the 40 minutes since its start count, and only for money: 25 % of 4000 is 1000
         // more.
         policy["funcStart"] = RulesGame::now - 40 * kMinute;
         policy["funcEnd"] = RulesGame::now + kHour;
         policy["funcNum"] = 25;
       },
       {7000, 6000, 600, 3600, 60}},
      {"a policy that has yet to start",
       kHour,
       [](Field, Field policy) {
         policy["funcStart"] = RulesGame::now + kHour;
         policy["funcEnd"] = RulesGame::now + 2 * kHour;
         policy["funcNum"] = 100;
       },
       {6000, 6000, 600, 3600, 60}},
  };
  for (const auto& [what, away, given, expected] : cases) {
    SCOPED_TRACE(what);
    // Puts back the untouched tree, since the case before has left its income and its policy in
    // it.
    i.d.db = start;
    leave(away);
    if (given) given(i.d.db["playerInfo"], i.d.db["councils"]["current"]["policies"]["policy12"]);
    EXPECT_EQ(comeBack(), expected);
    EXPECT_EQ(comeBack(), expected) << "the second start pays again";
  }
}

TEST_F(TimeServiceTest, AMoneyPrintPaysOnceItIsDone) {
  leave(0);
  Field bank = i.d.db["buildings"]["1"];
  // The last visit is now, so the bank earns nothing by itself and all money seen below comes from
  // the print.
  bank.Merge(BSONObject{{"harvestTime", RulesGame::now + 1}, {"harvestMoney", 500}, {"printing", true}});
  EXPECT_EQ(comeBack()[0], 0);
  EXPECT_TRUE(bank["printing"].b());
  // One millisecond reaches the harvest time. That is far too short for a minute's income, so
  // exactly 500 arrives, and a further call adds nothing.
  i.d.serverTime += 1;
  EXPECT_EQ(comeBack()[0], 500);
  EXPECT_EQ(comeBack()[0], 500);
  EXPECT_FALSE(bank["printing"].b());
  EXPECT_TRUE(i.sync.marked().refreshKeys.contains("Buildings"));
}

TEST_F(TimeServiceTest, ASaveTellsUntilWhenThePlayerWasPaid) {
  leave(kHour);
  i.d.db.initWriteSignals();
  i.d.beforeSave();
  // leave() has just written to playerInfo, yet the section is unmarked here: a save without a
  // change must not make one by writing a new time.
  EXPECT_FALSE(i.d.db.isWritable("playerInfo"));
  i.d.db["playerInfo"]["gem"] = 1;
  i.d.beforeSave();  // he has yet to be paid
  // Writing the present here would wipe out the hour that is still owed. Only after the income is
  // booked may a save move the time on.
  EXPECT_EQ(game.at("playerInfo.lastServerTime"), RulesGame::now - kHour);
  comeBack();
  i.d.serverTime += kMinute;
  i.d.beforeSave();
  EXPECT_EQ(game.at("playerInfo.lastServerTime"), RulesGame::now + kMinute);
}

TEST_F(TimeServiceTest, TheTimeMachineBringsBackLossesOnceADay) {
  // Together the three battles lost 1,200,000 money, of which 1,000,000 fits, and 15 material.
  for (const char* battle : {"last1", "last2", "last3"})
    i.d.db["battles"][battle] = BSONObject{{"lostMoney", 400'000}, {"lostMaterial", 5}};
  // The cases build on each other, as the server time and the stocks carry over. 3599 time sand is
  // too little and does not start the day's wait; 3600 is enough and is not spent. A day less 1 ms
  // later nothing comes, and 1 ms after that the same losses are paid again, so material reaches
  // 30.
  const struct {
    Value timeSand, later, money, material;
  } cases[] = {{3599, 0, 0, 0},
               {3600, 0, 1'000'000, 15},
               {3600, 24 * kHour - 1, 1'000'000, 15},
               {3600, 1, 1'000'000, 30}};
  for (const auto& [timeSand, later, money, material] : cases) {
    i.d.serverTime += later;
    i.d.db["playerInfo"]["timeSand"]["curPoints"] = timeSand;
    i.t.timeMachine();
    EXPECT_EQ(game.at("playerInfo.money.curPoints"), money);
    EXPECT_EQ(game.at("playerInfo.material.curPoints"), material);
    EXPECT_EQ(game.at("playerInfo.timeSand.curPoints"), timeSand);
  }
}

}  // namespace
