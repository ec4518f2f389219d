// Strategies, civilisations and spies, played in the account "grown".
#include "city/BlackSuite.h"
#include "city/CtlCivilizationUI.h"
#include "city/CtlSpyAttack.h"
#include "city/CtlTrainSpyUI.h"
#include "city/Evolution.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "tests/shared/PlayedGame.h"

class CtlResearchUI;

namespace {

// Each test starts on `device`. Going on with `other` shows what outlives the first device.
struct PlayedResearch : TwoDevices {
  void SetUp() override { enter(device); }
  FieldView data(std::string_view section, std::string_view record) { return i().d.db[section][record]; }
  // Sums the raw strengths of all strategies, so that a test sees a step finish without knowing
  // which one "Upgrade" chose.
  Value allStrengths() {
    Value sum = 0;
    for (FieldView strategy : FieldView(i().d.db)["strategies"]) sum += strategy["raw"].GetNumber();
    return sum;
  }
  // What he paid to have it done at once.
  Value finishNow(const TimedWork& work, FieldView record) {
    // The button carries the price for the time that is left now. The question's price is read
    // from gemUsageInfo after the press, and that one is returned, as it is the one he agrees to.
    hand().press("Finish now: " + std::to_string(calcTimeToGem(i(), work.left(i(), record))));
    std::string price = i().gemUsage.gemUsageInfo["price"].Print();
    hand().press("Question/" + price);
    return std::stoll(price);
  }
};

TEST_F(PlayedResearch, AStrategyIsFinishedForGemsAndTheNextGoesOnWhileNobodyPlays) {
  hand().find<UIEngine>().open<CtlResearchUI>();
  hand().advance(0.1);
  EXPECT_TRUE(hand().sees("Lock/Intelligence Lv. 4"));
  EXPECT_FALSE(hand().sees("Lock/Intelligence Lv. 3"));
  Value gems = i().goods.held(good::gem);
  Value price = finishNow(kResearch, data("strategies", "WaterFlank"));
  EXPECT_GT(price, 1);
  ASSERT_TRUE(hand().waitUntil([&] { return data("strategies", "WaterFlank")["raw"] == 50; }));
  EXPECT_EQ(i().goods.held(good::gem), gems - price);
  // raw is waited for first; strength, the value that follows from it, is looked at five seconds
  // later.
  hand().advance(5);
  EXPECT_EQ(data("strategies", "WaterFlank")["strength"], 50);
  EXPECT_NE(hand().screen().find("(9.1%)"), std::string::npos) << "as in a battle\n" << hand().screen();

  hand().press("Upgrade");
  EXPECT_TRUE(hand().waitFor(game->text("StrategyUpgrading")));
  // Taken while the step is still under way: once it is done, the sum is 10 higher.
  Value before = allStrengths();
  // Comes before the server's clock jumps, so that the upgrade just started is known there when
  // the other device signs in.
  game->settle();
  server.type("time +100s");
  enter(other);
  EXPECT_TRUE(hand().waitUntil([&] { return allStrengths() == before + 10; })) << i().d.db["strategies"];
}

TEST_F(PlayedResearch, ACivilisationIsFinishedAndTheNextOpens) {
  auto& u = hand().find<UIEngine>();
  u.open<CtlCivilizationUI>();
  hand().advance(0.1);
  // The one that comes next is chosen, and in sight.
  auto next = [&] {
    auto& list = hand().find<RowList<CtlCivilizationItem>>();
    // Rows count from 0 and records from 1, so row 13 gives 14, as in civilization14. 0 means that
    // no chosen row is in sight.
    for (int n = 0; n < list.count(); ++n)
      if (list.row(n).chosen() && hand().whyNot(list.row(n)).empty()) return n + 1;
    return 0;
  };
  EXPECT_EQ(next(), 14);
  Value price = finishNow(kEvolution, data("civilizations", "civilization14"));
  EXPECT_GT(price, 1);
  ASSERT_TRUE(hand().waitUntil([&] { return data("civilizations", "civilization15")["unlocked"] == 1; }));
  // Opened anew, the list chooses its row again: now 15, which has just been unlocked.
  u.unsetPopupUI();
  u.open<CtlCivilizationUI>();
  hand().advance(0.1);
  EXPECT_EQ(next(), 15);
  EXPECT_TRUE(hand().sees("CtlCivilizationUI/10,000")) << hand().screen();
  EXPECT_TRUE(hand().find<Button>("CtlCivilizationUI/Evolve").grey) << "too few points";
}

TEST_F(PlayedResearch, SpiesBringHomeTheirLootOnce) {
  BlackSuite house(i());
  hand().find<UIEngine>().open<CtlTrainSpyUI>();
  // He has no spies yet, so this ends in a message. Once 15 are trained the same button leads on
  // to the attack.
  hand().press("Send out");
  EXPECT_TRUE(hand().waitFor(game->text("SpyNeedMore")));
  // The field shows 0 and has to be pressed before it takes the typing.
  hand().press(hand().find<InputField>("0"));
  hand().type("15");
  hand().press("CtlTrainSpyUI/Train");
  ASSERT_TRUE(hand().waitFor(game->text("SpiesReady"))) << hand().screen();
  EXPECT_EQ(house.spies(), 15);
  hand().press("Send out");
  hand().press("CtlSpyAttack/Send out");
  ASSERT_TRUE(hand().waitFor(game->text("SpiesSent")));
  EXPECT_TRUE(BlackSuite::kMarch.isRunning(house.record()));
  game->settle();

  server.type("time +4h");
  ASSERT_TRUE(hand().waitUntil([&] { return i().d.db["battles"]["attackReports"].Count() == 1; }));
  // The gems are counted once the report is in and the game has settled. If the other device paid
  // the loot again, it would show more of them after its three seconds.
  game->settle();
  Value gems = i().goods.held(good::gem);
  enter(other);
  hand().advance(3);
  EXPECT_EQ(i().goods.held(good::gem), gems);
}

}  // namespace
