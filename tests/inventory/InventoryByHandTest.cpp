// A player uses his scrolls and items with his finger, in the real game against the server.
#include "core/GemPrices.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "inventory/Activation.h"
#include "inventory/CtlInventoryUI.h"
#include "storage/Languages.h"
#include "tests/shared/Audit.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Plays the real game with a finger against the test server and reads the results both on the
// screen and in the data. Each test enters the game on the first device, opens the inventory and
// presses its way by paths such as "CtlInventoryUI/BtnBuy", whose first part names the panel to
// look in. Where something takes time, the clock of the server is moved on and the game is then
// given time to follow. One test closes the game in between and opens it again on the same device.
struct InventoryByHand : TwoDevices {
  void SetUp() override { enter(device); }

  void openInventory() {
    game->engine().shell.open<CtlInventoryUI>();
    hand().advance(0.3);
  }
  bool sees(std::string_view words) { return hand().sees("CtlInventoryUI/" + std::string(words)); }
  Button& button(std::string_view key) { return hand().find<Button>("CtlInventoryUI/" + game->text(key)); }
};

TEST_F(InventoryByHand, ActivatesAScrollAndBuysWhatTheNextOneNeeds) {
  openInventory();
  EXPECT_EQ(hand().find<StockList>().count(), 6);
  EXPECT_NE(hand().screen().find("\"16/100\""), std::string::npos);
  press("CtlInventoryUI/Spearman - Attack (Scroll)");
  EXPECT_TRUE(sees("Attack +2")) << hand().screen();
  press("CtlInventoryUI/BtnActivate");
  press("CtlInventoryActivate/BtnActivate");
  EXPECT_TRUE(toasts("ScrollActivating"));
  // Worked out from the time left at this moment, so no time may pass between this line and the
  // look at the screen.
  const Value price = calcTimeToGem(i(), kActivation.left(i(), i().d.db["scrolls"]["scroll28"]));
  EXPECT_TRUE(sees("Finish now: " + std::to_string(price))) << hand().screen();
  hand().key(Key::escape);

  server.type("time +4m");
  // The clock has jumped on the server only; the game needs some frames until the scroll is
  // finished.
  ASSERT_TRUE(hand().waitUntil([&] { return at("scrolls.scroll28.power") == 19; }));
  EXPECT_EQ(at("units.heavyInfantry.atk"), 47);
  EXPECT_EQ(at("units.heavyInfantry.star"), 2);

  openInventory();
  press("CtlInventoryUI/Spearman - Attack (Scroll)");
  EXPECT_TRUE(hand().find<Button>("CtlInventoryActivate/" + game->text("BtnActivate")).grey);
  press("CtlInventoryUI/BtnBuy");
  press("Question/10");
  // The purchase does not show at once, so the button is watched until it is no longer grey.
  EXPECT_TRUE(hand().waitUntil([&] {
    return !hand().find<Button>("CtlInventoryActivate/" + game->text("BtnActivate")).grey;
  })) << hand().screen();
}

// Three draws in a row that fail an upgrade from the second level.
uint64_t unluckySeed() {
  // At a chance of 80% a draw above 0.8 fails. Three in a row come about once in 125 seeds (0.2 ×
  // 0.2 × 0.2), so the search is short.
  for (uint64_t seed = 1;; ++seed) {
    Random random(seed);
    if (random.fraction() > 0.8 && random.fraction() > 0.8 && random.fraction() > 0.8) return seed;
  }
}

TEST_F(InventoryByHand, WhoIsKilledAfterAFailedUpgradeDoesNotDrawAgain) {
  openInventory();
  press("CtlInventoryUI/Swordsman - Attack (Scroll)");
  press("CtlInventoryUI/BtnUpgrade");
  press("LevelPicker/Lv. 2\n×3");
  EXPECT_TRUE(sees("Chance of success: 80%")) << hand().screen();
  press("CtlInventoryUpgrade/BtnUpgrade");
  // The three scrolls are gone as soon as the upgrade begins, not when it ends.
  EXPECT_EQ(at("scrolls.scroll18.lv2Count"), 0);
  press("CtlInventoryUI/Swordsman - Health (Scroll)");
  press("CtlInventoryUI/BtnUpgrade");
  EXPECT_TRUE(hand().find<CtlInventoryUpgrade>().shown());
  EXPECT_NE(hand().screen().find("Swordsman - Attack"), std::string::npos);
  press("CtlInventoryUpgrade/Check");
  EXPECT_NE(hand().screen().find("Finish now"), std::string::npos) << "the one that is under way";
  EXPECT_EQ(hand().find<StockList>().choice(), "scroll18");
  // Noted after the upgrade was paid for, so that a second payment after the restart would show.
  Value money = at("playerInfo.money.curPoints");

  server.type("time +2m");
  std::string failed = "ToastMsg/" + game->text("ScrollUpgradeFailed");
  const uint64_t seed = unluckySeed();
  ASSERT_TRUE(hand().waitUntil([&] {
    // Set anew before each look, since other draws could use up the unlucky numbers before the
    // upgrade is decided.
    game->engine().random = Random(seed);
    return hand().sees(failed);
  })) << hand().screen();
  // From here on no file can be written, so closing the game saves nothing more. What the next
  // start finds must have been stored by the time the failure was shown.
  game->platform.files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
  game.reset();

  open(device);
  ASSERT_TRUE(game->reachesMain());
  hand().advance(0.2);
  // A failed upgrade gives the three scrolls back at their old level.
  EXPECT_EQ(at("scrolls.scroll18.lv2Count"), 3);
  EXPECT_EQ(at("scrolls.scroll18.lv3Count"), 0);
  EXPECT_FALSE(game->engine().inventory.upgrade.running());
  EXPECT_GE(at("playerInfo.money.curPoints"), money);
}

TEST_F(InventoryByHand, SellsHalfOfHisFeathers) {
  openInventory();
  press("CtlInventoryUI/Items");
  press("CtlInventoryUI/Goose feather (Item)");
  Value money = at("playerInfo.money.curPoints");
  // Half of the six feathers: three are sold for 500 and three remain.
  hand().find<AmountPicker>().move(0.5f);
  hand().advance(0.1);
  EXPECT_TRUE(sees("500")) << hand().screen();
  press("CtlInventorySell/BtnSell");
  EXPECT_EQ(at("items.item1.count"), 3);
  EXPECT_GE(at("playerInfo.money.curPoints"), money + 500);

  // With the purse filled to its limit, the next sale has to be refused.
  i().d.db["playerInfo"]["money"]["curPoints"] = at("playerInfo.money.maxPoints");
  press("CtlInventorySell/BtnSell");
  EXPECT_TRUE(toasts("ResouceFull"));
}

// The pages are looked at with those of all panels; this is what opens beside them.
TEST_F(InventoryByHand, WhatCanBeDoneWithAScrollIsReadInEveryLanguage) {
  openInventory();
  auto& page = hand().find<ScrollPage>();
  hand().press(hand().find<StockList>().row(4));
  for (const Language& language : kLanguages) {
    SCOPED_TRACE(language.code);
    game->engine().lng.changeLngName(language.code);
    for (const char* tab : {"BtnActivate", "BtnUpgrade", "BtnCraft", "BtnSell"}) {
      SCOPED_TRACE(tab);
      // The tab is looked up by its caption in the current language, so the language has to be
      // changed first.
      press("CtlInventoryOperate/" + game->text(tab));
      EXPECT_EQ(Audit(page).faults(), "");
    }
  }
}

}  // namespace
