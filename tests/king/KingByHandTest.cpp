// A player equips his king with his finger, in the real game against the server.
#include "city/City.h"
#include "core/GemPrices.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "king/CtlKingAdvantageUI2.h"
#include "storage/Languages.h"
#include "tests/shared/Audit.h"
#include "tests/shared/PlayedGame.h"

namespace {

// The king's panel is open when a test begins, so the presses below refer to it without opening it
// first.
struct KingByHand : TwoDevices {
  void SetUp() override {
    enter(device);
    openKing();
  }
  void openKing() {
    game->engine().shell.open<CtlKingAdvantageUI2>();
    hand().advance(0.3);
  }
  auto& advantages() { return hand().find<ChoiceList<CtlKingAdvantageItem>>(); }
  // Takes two presses: the slot opens the choice, then a row of the list fills it. The check
  // between them shows that the second press is meant as a choice; without an open choice it would
  // be an ordinary press on the list.
  void fillSlot(int slot, int advantage) {
    hand().press(hand().find<RowList<CtlKingSlotItem>>().row(slot));
    hand().advance(0.1);
    EXPECT_TRUE(hand().sees(game->text("BtnChoose")));
    hand().press(advantages().row(advantage));
    hand().advance(0.2);
  }
  std::string slots() {
    // Printed as text, so one comparison covers the number of slots, their order and the empty
    // ones.
    return fieldAt(FieldView(game->engine().d.db), "playerInfo.king.policy.slotData").Print();
  }
  Value income() { return game->engine().city.hourly(kind::bank); }
};

TEST_F(KingByHand, PutsPoliciesIntoSlotsAndBuysOneMore) {
  const Value before = income();
  for (const char* level :
       {"Palace Lv. 7", "Palace Lv. 9", "VIP Lv. 4", "VIP Lv. 7", "VIP Lv. 10", "Lock/200"})
    EXPECT_TRUE(hand().sees(level)) << level;
  fillSlot(0, 0);
  EXPECT_EQ(slots(), R"(["cnCiv",""])");
  // The policy is worth 5 percent and acts as soon as it stands in a slot: 1000 an hour would
  // become 1050.
  EXPECT_EQ(income(), before * 105 / 100);
  press("Press to fill");
  hand().key(Key::escape);  // ends only the choice
  EXPECT_FALSE(hand().sees(game->text("BtnChoose")));
  press("Press to fill");
  press("CtlKingSlotItem/Cancel");
  EXPECT_FALSE(hand().sees(game->text("BtnChoose")));
  fillSlot(1, 0);
  // The policy stands in one slot at a time: it is now in the second, and the first is empty.
  EXPECT_EQ(slots(), R"(["","cnCiv"])");
  // The bonus from his equipment lives in a record of its own and isn't touched by changes to the
  // policies.
  EXPECT_EQ(at("playerInfo.equipmentBuff.heavyInfantryAtk"), 20);

  press("Lock/200");
  press("Question/200");
  // A bought slot is added at the end, so what stands in the others keeps its place.
  EXPECT_EQ(slots(), R"(["","cnCiv",""])");
  EXPECT_EQ(at("playerInfo.gem"), 300);
  server.type("send grown vip60.json");
  // The VIP points reach the game through the server, so the fourth slot appears some time later,
  // again at the end.
  EXPECT_TRUE(hand().waitUntil([&] { return slots() == R"(["","cnCiv","",""])"; }));
}

TEST_F(KingByHand, ExchangesCerealsAndMakesAPolicyBetter) {
  press("CtlKingAdvantageUI2/KingItem");
  press("Pearl");
  EXPECT_TRUE(toasts("CantExchangeItem"));
  press("White - Cereals");
  press("AmountPicker/0");
  hand().type("99");
  hand().key(Key::enter);
  hand().advance(0.1);
  // The 99 typed in is cut to the 7 he has.
  EXPECT_EQ(hand().find<AmountPicker>().amount(), 7);
  press("BtnExchange");
  EXPECT_TRUE(toasts("ExchangeSucceeded"));
  // Three white ones make one of the next quality. Of the 7 chosen 6 are taken for two green ones,
  // and the odd one stays his.
  EXPECT_EQ(at("playerInfo.king.policyItems.cerealsWhite"), 1);

  press("CtlKingAdvantageUI2/KingPolicy");
  fillSlot(0, 0);
  press("Chinese coinage");
  press("CtlKingAdvantageUI2/AttachAttr");
  EXPECT_TRUE(hand().sees("The main bonus has to be Green first")) << hand().screen();
  press("CtlKingAdvantageUI2/MainAttr");
  EXPECT_TRUE(hand().sees("Gold production + 5%\nNext level: + 6%")) << hand().screen();
  press("BtnUpgrade");
  EXPECT_FALSE(hand().sees(game->text("BtnUpgrade")));  // the pane has closed
  // The price comes from the game's own formula, so other rates in the settings don't break the
  // test. The button and the question after it have to show the same number.
  const std::string price = std::to_string(calcTimeToGem(game->engine(), 5 * kMinute));
  press("Finish now: " + price);
  press("Question/" + price);
  // The policy was put into a slot above, so its new level shows in the sum of the buffs, 6 in
  // place of 5.
  ASSERT_TRUE(hand().waitUntil([&] { return at("playerInfo.policyBuff.moneyBuff") == 6; }));

  press("Chinese coinage");
  press("CtlKingAdvantageUI2/AttachAttr");
  press(game->text("BtnRandom") + " 50");
  press("Question/50");
  // The attached bonus has to be drawn for 50 gems before it can be upgraded; the upgrade then
  // appears in the same pane and takes the pearls.
  ASSERT_TRUE(hand().waitFor(game->text("BtnUpgrade"))) << hand().screen();
  press("BtnUpgrade");
  EXPECT_EQ(at("playerInfo.king.policyItems.pearl"), 0);
  hand().key(Key::escape);
  server.type("time +30m");
  EXPECT_TRUE(hand().waitUntil([&] { return at("playerInfo.king.policy.cnCiv.attachLv") == 2; }));

  // The server has all of it, and gives it to a new device.
  const std::string king = fieldAt(FieldView(game->engine().d.db), "playerInfo.king.policy").Print();
  hand().advance(2.2);
  // Waits until the platform has nothing left to do. If the game were dropped with something still
  // on its way, the other device could get an older king.
  hand().waitUntil([&] { return game->engine().d.timer < 1 && game->platform.idle(); });
  hand().advance(1);
  game.reset();
  enter(other);
  EXPECT_EQ(fieldAt(FieldView(game->engine().d.db), "playerInfo.king.policy").Print(), king);
}

// Killed right after he has paid: he has what he paid for.
TEST_F(KingByHand, BuysWhatIsMissingAndHasItAfterACrash) {
  press("Egyptian quarries");
  EXPECT_TRUE(hand().find<Button>(game->text("BtnUpgrade")).grey);
  // The button shows the price of what is missing, and the question repeats it. The upgrade itself
  // stays grey until the goods have arrived.
  press(game->text("BtnBuy") + " 60");
  press("Question/60");
  ASSERT_TRUE(hand().waitUntil([&] { return !hand().find<Button>(game->text("BtnUpgrade")).grey; }));
  press("BtnUpgrade");
  hand().waitUntil([&] { return game->platform.idle(); });
  // From here on access to files is refused, so the end of the game can't save anything more. What
  // the next start finds was written before, as after a real crash.
  game->platform.files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
  game.reset();

  open(device);
  ASSERT_TRUE(game->reachesMain());
  // He had 500 gems and paid 60 of them. The bought goods are gone too, because the upgrade has
  // already taken them and is running.
  EXPECT_EQ(at("playerInfo.gem"), 440);
  EXPECT_EQ(at("playerInfo.king.policyItems.cottonWhite"), 0);
  EXPECT_TRUE(Advantage(game->engine(), king::policy, "egyptCiv").running());
}

// The pages are looked at with those of all panels; this is what opens beside them.
TEST_F(KingByHand, WhatOpensBesideTheListsIsReadInEveryLanguage) {
  // At level 6 the main bonus is green, which opens the page of the attached one; with a buff set
  // there as well, that page has its full text to show.
  game->engine().d.db["playerInfo"]["king"]["policy"]["mongoliaCiv"]["mainLv"] = 6;
  game->engine().d.db["playerInfo"]["king"]["policy"]["mongoliaCiv"]["attachBuffType"] =
      "resourceBuildingTimeBuff";
  auto& panel = hand().find<CtlKingAdvantageUI2>();
  // Both traces are named in a failure, so it tells the language and the page.
  auto look = [&](const char* tab) {
    SCOPED_TRACE(tab);
    press("CtlKingAdvantageUI2/" + std::string(tab));
    EXPECT_EQ(Audit(panel).faults(), "");
  };
  for (const Language& language : kLanguages) {
    SCOPED_TRACE(language.code);
    game->engine().lng.changeLngName(language.code);
    // The round before ended on the page of the goods, so each language has to come back to the
    // policies first.
    press("CtlKingAdvantageUI2/KingPolicy");
    advantages().choose("mongoliaCiv");
    hand().advance(0.1);
    look("MainAttr");
    look("AttachAttr");
    // This policy is still below green, so the same page is looked at in its other state, with the
    // hint in place of the bonus.
    advantages().choose("cnCiv");
    look("AttachAttr");
    press("ClickChangeHint");
    EXPECT_EQ(Audit(panel).faults(), "");
    look("KingItem");
    // Buttons are found by the text they show, so the name has to be put together in the language
    // that was just chosen.
    press("CtlKingItemUI/" + game->text("QualityWhite") + " - " + game->text("cerealsName"));
    EXPECT_EQ(Audit(panel).faults(), "");
  }
}

}  // namespace
