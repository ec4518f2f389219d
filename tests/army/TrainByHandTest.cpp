// A new player trains his first units in the real game, against the server.
#include "army/CtlBarrackTrain.h"
#include "city/City.h"
#include "city/CtlBackLayer.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "tests/shared/PlayedGame.h"

namespace {

struct TrainByHand : TwoDevices {
  Value own(std::string_view type) { return i().goods.held(good::unit, type); }
  void openBarrack() {
    press(i().city.find(kind::barrack).title());
    press("CtlBuildingPopupButtons/Train");
    ASSERT_TRUE(hand().sees("CtlBarrackTrain"));
  }
  UnitPicker& row(std::string_view type) { return hand().find<CtlTrainUI>().row(type); }
  // What can be read below the rows: amounts, and whether they are there.
  std::string total() {
    std::string all;
    for (const Node* line : hand().find<CostView>().children())
      for (const Node* child : line->children()) {
        auto* image = dynamic_cast<const Image*>(child);
        std::string word = image ? image->name() : child->caption();
        if (line->on() && !word.empty()) all += word + ' ';
      }
    return all;
  }
};

TEST_F(TrainByHand, FromTheFirstSwordsmenToTheFirstArchers) {
  enter(device, annRegisters);
  numberAt(i().d.db, good::timeSand.path).SetNumber(600);
  City& city = i().city;
  ASSERT_TRUE(city.create(kind::barrack, {-300, 180}));
  ASSERT_TRUE(city.create(kind::camp, {300, 180}));
  server.type("time +10s");
  ASSERT_TRUE(hand().waitUntil(
      [&] { return city.find(kind::camp).lv() == 1 && city.find(kind::barrack).lv() == 1; }));

  openBarrack();
  for (const char* seen : {"Heavy infantry - Swordsman", "From barracks Lv. 2", "From barracks Lv. 3",
                           "From barracks Lv. 4", "From barracks Lv. 5", "From barracks Lv. 19"})
    EXPECT_TRUE(hand().sees(seen)) << seen << hand().screen();
  EXPECT_FALSE(row("lightInfantry").picker.interactable());

  // More than he can pay, more than there is room for, and what he can have.
  AmountPicker& swordsmen = row("heavyInfantry").picker;
  swordsmen.move(0.5f);
  hand().advance(0.1);
  EXPECT_EQ(total(), "icon_money 5,500 button-no Hourglass 1,550 button-no iconHouse 50/100 button-ok ");
  EXPECT_TRUE(hand().find<Button>("CtlTrainUI/Train").grey);
  game->type(swordsmen, "1000");
  EXPECT_EQ(swordsmen.amount(), 100);
  game->type(swordsmen, "10");
  EXPECT_EQ(total(), "icon_money 1,100 button-ok Hourglass 310 button-ok iconHouse 10/100 button-ok ");
  game->press("UnitsInfo");
  game->press("TrainUnits");
  EXPECT_EQ(swordsmen.amount(), 10) << "it was only a look";

  Value gold = i().goods.held(good::money);
  press("CtlTrainUI/Train");
  EXPECT_TRUE(hand().waitFor("ToastMsg/" + game->text("TrainSuccess")));
  EXPECT_FALSE(hand().sees("CtlBarrackTrain"));
  EXPECT_EQ(gold - i().goods.held(good::money), 1100);
  EXPECT_EQ(own("heavyInfantry"), 10);

  // The next level brings archers, also to who is looking.
  ASSERT_FALSE(city.find(kind::barrack).upgrade());
  openBarrack();
  EXPECT_EQ(row("heavyInfantry").picker.amount(), 0);
  server.type("time +10m");
  ASSERT_TRUE(hand().waitFor("Light infantry - Archer")) << hand().screen();
  game->type(row("lightInfantry").picker, "2");
  EXPECT_EQ(total(), "icon_money 254 button-ok Hourglass 68 button-ok iconHouse 2/90 button-ok ");
  press("CtlTrainUI/Train");

  // Killed at this moment, he has what he has paid for, or the price; and so it is on another device.
  open(device);
  ASSERT_TRUE(game->reachesMain());
  Value archers = own("lightInfantry");
  EXPECT_EQ(i().goods.held(good::money), gold - 1100 - 127 * archers);
  EXPECT_TRUE(archers == 0 || archers == 2) << archers;
  for (int n = 0; n < 2; ++n) {
    hand().advance(2.5);
    ASSERT_TRUE(hand().waitUntil([&] { return i().d.timer < 1 && game->platform.idle(); }));
  }
  enter(other, annLogsIn);
  EXPECT_EQ(own("heavyInfantry"), 10);
  EXPECT_EQ(own("lightInfantry"), archers);
}

TEST_F(TrainByHand, TellsWhatUnitsAreWorth) {
  enter(device);
  hand().find<UIEngine>().openAt<CtlBarrackTrain>("UnitsInfo");
  hand().advance(0.3);
  for (const char* seen : {"Heavy infantry - Spearman", "45 +9", "831", "+ 10%", "+ 0%"})
    EXPECT_TRUE(hand().sees(seen)) << seen << hand().screen();
  EXPECT_FALSE(hand().sees("Rage"));
  i().d.db["units"]["heavyInfantry"]["own"] = 1'234;  // the others have fallen meanwhile
  hand().advance(0.1);
  EXPECT_TRUE(hand().sees("1,234"));
  hand().wheel(hand().find<CtlUnitInfoUI>(), -50);
  hand().advance(0.5);
  EXPECT_TRUE(hand().sees("From barracks Lv. 19")) << hand().screen();

  // A better unit takes the place of all that there are.
  game->press("TrainUnits");
  Field barrack = fieldAt(Field(i().d.db), "buildings." + i().city.find(kind::barrack).id());
  barrack["upgrading"] = true;
  barrack["upgradeUntil"] = i().d.serverTime;
  EXPECT_TRUE(hand().waitFor("Light infantry - Longbowman")) << hand().screen();
  EXPECT_EQ(own("lightInfantry"), 150);
}

}  // namespace
