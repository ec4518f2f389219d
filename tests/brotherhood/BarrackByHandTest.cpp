// The army of a brotherhood, pressed by its president and a member.
#include "battle/BattleRules.h"
#include "brotherhood/BrotherhoodRules.h"
#include "brotherhood/CtlBroBarrackUI.h"
#include "brotherhood/CtlBroBorrowHistory.h"
#include "brotherhood/CtlBroBorrowUI.h"
#include "core/Parcels.h"
#include "core/Sync.h"
#include "server/Brotherhoods.h"
#include "tests/shared/PlayedGame.h"

// Presses through a brotherhood's barrack as its president and as a member, and compares the
// screen with the records of the game and the server. Training, upgrading and scrolls change the
// brotherhood's record, while a loan moves units from there into the player's broArmy, where they
// fight beside his own. The fixture keeps one server, two device folders and the running games,
// which are closed and reopened to see what survives. Further tests take fields out of the record
// or close the game in the middle of a loan.
class CtlBroInventoryUI;

namespace {

struct BarrackByHand : testing::Test {
  TestServer server;
  TestFolder first, second;
  // Declared last, so the games are destroyed first, while the server and the folders they use
  // still exist.
  std::unique_ptr<PlayedGame> alba, bo;

  std::unique_ptr<PlayedGame> enter(const TestFolder& device, std::string_view name) {
    return std::make_unique<PlayerByHand>(server, device, logsIn(std::string(name)));
  }
  template <class Panel>
  static void open(PlayedGame& game, std::string_view tab) {
    // Goes straight to a tab by the panel's type instead of pressing through the city, then gives
    // the panel time to appear.
    game.hand.find<UIEngine>().openAt<Panel>(tab);
    game.hand.advance(0.5);
  }
  static FieldView record(PlayedGame& game) { return game.engine().brotherhood.record(); }
};

TEST_F(BarrackByHand, ThePresidentTrainsRaisesTheBarrackAndUsesAScroll) {
  alba = enter(first, "Alba");
  Hand& hand = alba->hand;
  open<CtlBroBarrackUI>(*alba, "BtnTrain");
  for (const char* seen :
       {"Heavy infantry - Swordsman", "Light infantry - Archer", "From barracks Lv. 3", "From barracks Lv. 4",
        "From barracks Lv. 5", "From barracks Lv. 19", "110", "120"})
    EXPECT_TRUE(hand.sees(seen)) << seen << hand.screen();
  // One swordsman costs 110 gold and 31 time sand, so 100 cost 11,000 and 3,100. The treasury
  // falls from 100,000 to 89,000 and the sand from 10,000 to 6,900.
  alba->type(hand.find<CtlTrainUI>().row("heavyInfantry").picker, "100");
  EXPECT_TRUE(hand.sees("CostView/11,000")) << hand.screen();
  EXPECT_TRUE(hand.sees("CostView/3,100"));
  EXPECT_TRUE(hand.sees("100/900")) << hand.screen();
  hand.press("CtlBroTrainUI/Train");
  EXPECT_TRUE(alba->toasts("BroTroopsTrained"));
  EXPECT_EQ(record(*alba)["units"]["heavyInfantry"]["own"], 100);
  EXPECT_EQ(record(*alba)["money"], 89'000);
  EXPECT_EQ(record(*alba)["timeSand"], 6'900);

  alba->press("BtnUpgrade");
  EXPECT_TRUE(hand.sees("9,800")) << hand.screen();
  hand.press("CtlBroBarrackUpgrade/" + alba->text("BtnUpgrade"));
  EXPECT_TRUE(alba->toasts("BroBarrackUpgraded"));
  hand.advance(0.2);
  EXPECT_TRUE(hand.find<Button>("CtlBroBarrackUpgrade/" + alba->text("BtnUpgrade")).grey);
  EXPECT_TRUE(hand.sees(alba->text("BroLv") + " 4")) << hand.screen();
  alba->press("Camp");
  EXPECT_TRUE(hand.sees("200/1,500")) << hand.screen();
  EXPECT_TRUE(hand.sees("1,500/11,000"));
  EXPECT_TRUE(hand.sees("Chariot"));

  open<CtlBroInventoryUI>(*alba, "Scrolls");
  hand.press("CtlBroInventoryUI/Swordsman - Attack (Scroll)");
  hand.advance(0.2);
  EXPECT_TRUE(hand.sees("150")) << hand.screen();
  hand.press("CtlInventoryActivate/" + alba->text("BtnActivate"));
  EXPECT_TRUE(alba->toasts("ScrollActivateSuccess2"));
  // The scroll works on the brotherhood's own record, and the sheet opened next must show the same
  // 11.
  EXPECT_EQ(record(*alba)["units"]["heavyInfantry"]["atk"], 11);
  open<CtlBroBarrackUI>(*alba, "UnitsInfo");
  EXPECT_TRUE(hand.sees("UnitSheet/11")) << hand.screen();
}

TEST_F(BarrackByHand, AMemberBorrowsOnceAndFightsWithWhatHeGot) {
  bo = enter(first, "Bo");
  // The stock changes on the server while he is already playing, so the test waits until his game
  // knows of it; the loan below depends on these 100 units.
  server.with([](Realm& realm) {
    realm.store.change(record::brotherhood, "gatekeepers")["units"]["heavyInfantry"]["own"] = 100;
  });
  Hand& hand = bo->hand;
  ASSERT_TRUE(hand.waitUntil([&] { return record(*bo)["units"]["heavyInfantry"]["own"] == 100; }));
  open<CtlBroBarrackUI>(*bo, "BtnTrain");
  // A member sees the training tab, but can neither enter an amount nor train.
  EXPECT_FALSE(hand.find<CtlTrainUI>().row("heavyInfantry").picker.interactable());
  EXPECT_TRUE(hand.find<Button>("CtlBroTrainUI/Train").grey);
  hand.press("CtlBroTrainUI/" + bo->text("BtnBorrow"));
  ASSERT_TRUE(hand.waitFor("CtlBroBorrowUI"));
  // The lambda is called on the spot, so pickers is the list itself. It keeps the order of the
  // panel's children, which puts the archers first and the swordsmen second.
  auto pickers = [&] {
    std::vector<UnitPicker*> all;
    for (Node* child : hand.find<CtlBroBorrowUI>().children())
      if (auto* row = dynamic_cast<UnitPicker*>(child)) all.push_back(row);
    return all;
  }();
  AmountPicker &archers = pickers[0]->picker, &swordsmen = pickers[1]->picker;
  EXPECT_TRUE(hand.sees("UnitPicker/60")) << "his camp holds 200" << hand.screen();
  bo->type(archers, "5");
  // The 1000 are cut to his limit of 60, although the barrack has 100, and choosing a second type
  // clears the 5 archers entered before.
  bo->type(swordsmen, "1000");
  EXPECT_EQ(swordsmen.amount(), 60);
  EXPECT_EQ(archers.amount(), 0) << "only one type can be borrowed";
  EXPECT_TRUE(hand.sees("60/60")) << hand.screen();

  hand.press("CtlBroBorrowUI/" + bo->text("BtnBorrow"));
  EXPECT_TRUE(bo->toasts("BroBorowed"));
  FieldView lent = bo->engine().d.db["units"]["broArmy"];
  EXPECT_EQ(lent["own"], 60);
  // Of the 100 units 60 have moved to him, so 40 must remain.
  EXPECT_EQ(record(*bo)["units"]["heavyInfantry"]["own"], 40);
  EXPECT_EQ(bo->player()["dailyTask"]["task10"]["current"], 1);
  EXPECT_TRUE(hand.sees("CtlBroBarrackUI")) << "borrowing leads back there";
  // While he still has borrowed units, a second loan is refused.
  hand.press("CtlBroTrainUI/" + bo->text("BtnBorrow"));
  EXPECT_TRUE(bo->toasts("BorrowNeedEmpty"));

  bo->press("Camp");
  bo->press("History");
  hand.advance(0.5);
  EXPECT_TRUE(hand.sees("CtlBroBorrowHistoryItem/Bo")) << hand.screen();
  EXPECT_TRUE(hand.sees("- 60"));
  hand.key(Key::escape);
  hand.advance(0.5);
  EXPECT_TRUE(hand.sees("CtlBroBarrackUI"));

  // Another device has them too.
  ASSERT_TRUE(hand.waitUntil([&] {
    // The second device starts with an empty folder, so the loan has to be in the server's copy of
    // his record before this game is closed.
    return server.with([&](Realm& realm) {
      return realm.store.read(record::player, realm.players.find("Bo"))["units"]["broArmy"]["own"] == 60;
    });
  }));
  // hand, the pickers and lent belong to this game and must not be used from here on; the rest
  // goes through the new bo.
  bo.reset();
  bo = enter(second, "Bo");
  auto left = [&] { return bo->engine().d.db["units"]["broArmy"]["own"].GetNumber(); };
  EXPECT_EQ(left(), 60);

  // They fight with his own, and the report tells their losses apart.
  DataEngine& i = bo->engine();
  i.d.db["battles"]["battleCount"] = 1;  // the server fights all but the first battle
  // Such calls return something true when they refuse, so false means that the search has begun.
  ASSERT_FALSE(i.battle.search.begin(attack::normal));
  ASSERT_TRUE(bo->hand.waitUntil([&] { return static_cast<bool>(i.battle.search.opponent()); }));
  ASSERT_FALSE(i.battle.attacks.attack());
  auto reports = [&] { return FieldView(i.d.db)["battles"]["attackReports"]; };
  ASSERT_TRUE(bo->hand.waitUntil([&] { return reports().Count() > 0; }));
  server.type("time +10s");
  // The losses are read only once the report is marked as handled.
  ASSERT_TRUE(bo->hand.waitUntil([&] { return reports()[0]["handled"].b(); })) << reports();
  FieldView report = reports()[0];
  const Value fallen = report["broUnitsLost"]["heavyInfantry"].GetNumber();
  // If 45 of the 60 borrowed units come home, the report must name 15 as fallen.
  EXPECT_EQ(fallen, 60 - left()) << report;
  // Either army may come through without losses, so only the sum of both has to be above zero.
  EXPECT_GT(fallen + report["unitsLost"]["heavyInfantry"].GetNumber(), 0) << report;
}

TEST_F(BarrackByHand, ARecordWithoutArmyShowsTheRest) {
  bo = enter(first, "Bo");
  Field record = bo->engine().d.db["brotherhood"];
  for (const char* lost : {"units", "barrack", "barrackLv", "Barrack", "Units", "borrowHistory"})
    record.RemoveField(lost);
  // Each tab is paired with words it must still show. Only the first entry names std::pair; the
  // type of the others follows from it.
  for (auto [tab, words] : {std::pair("BtnTrain", "BtnBorrow"),
                            {"Camp", "BroBarrack"},
                            {"UnitsInfo", "BroNoUnits"},
                            {"BtnUpgrade", "BroBarrackMax"}}) {
    open<CtlBroBarrackUI>(*bo, tab);
    EXPECT_TRUE(bo->hand.sees(bo->text(words))) << tab << bo->hand.screen();
  }
  bo->press("Camp");
  bo->press("History");
  EXPECT_TRUE(bo->hand.waitFor(bo->text("BroNoLoans")));
  // With no units in the record the loan is refused on the spot, and the log must stay free of
  // errors.
  EXPECT_TRUE(bo->engine().brotherhood.barrack.borrow({"heavyInfantry", 1}));
  EXPECT_EQ(bo->platform.log.errors(), 0);
}

// Whenever the game is closed, the units are his after the next start, or the barrack still has them.
TEST_F(BarrackByHand, ALoanThatIsInterruptedCountsOnce) {
  // Asks the server's store, because the game's copy may lag behind or be lost with the game.
  auto inBarrack = [&] {
    return server.with([](Realm& realm) {
      return realm.store.read(record::brotherhood, "gatekeepers")["units"]["lightInfantry"]["own"]
          .GetNumber();
    });
  };
  bo = enter(first, "Bo");
  // What the barrack should still hold. It goes down only by what Bo has really received.
  Value left = 100;
  for (double moment : {0.0, 0.1, 0.5, 3.0, 10.0}) {
    SCOPED_TRACE(moment);
    // With the answers lost, the server may have handed out the units without his game knowing.
    server.with([](Realm& realm) { realm.switches.lose = true; });
    ASSERT_FALSE(bo->engine().brotherhood.barrack.borrow({"lightInfantry", 10}));
    bo->hand.advance(moment);
    bo.reset();
    server.with([](Realm& realm) { realm.switches.lose = false; });
    // The same folder and no login, so the game has to carry on from what it kept on the device.
    bo = std::make_unique<PlayedGame>(server, first.path);
    ASSERT_TRUE(bo->reachesMain()) << bo->hand.screen();
    // Until the request is settled, it is open whether the units are his, and counting would be
    // too early.
    ASSERT_TRUE(bo->hand.waitUntil(
        [&] { return !bo->engine().parcels.isUnderway(service::brotherhoodBorrowUnits); }));
    Field lent = bo->engine().d.db["units"]["broArmy"];
    Value got = lent["own"].GetNumber();
    EXPECT_TRUE(got == 0 || got == 10) << got;
    // Starting from 100, a loan that arrived lowers left to 90 and the barrack must agree; one
    // that did not leaves both at 100.
    EXPECT_EQ(inBarrack(), left -= got);
    if (got == 0) continue;
    // The next loan needs an empty broArmy. When nothing arrived it is empty already, so the loop
    // skips this step.
    lent.Set(DataTree::obj());  // they fall in a battle
    bo->engine().sync.setUnits();
  }
  // If every loan had failed, the checks in the loop would pass as well, so at least one has to
  // have gone through.
  EXPECT_LT(left, 100) << "nothing has reached the server";
}

}  // namespace
