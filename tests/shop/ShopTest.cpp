// Players buy, bet and rise in VIP level, in the account "grown".
#include "battle/Shield.h"
#include "city/City.h"
#include "core/BuffManager.h"
#include "core/GemPrices.h"
#include "core/Goods.h"
#include "core/VIP.h"
#include "quests/QuestRules.h"
#include "server/Call.h"
#include "shop/CtlCasinoUI.h"
#include "shop/CtlShopUI.h"
#include "shop/CtlVIPUI.h"
#include "tests/shared/PlayedGame.h"

class CtlBarrackTrain;

namespace {

// The helpers find parts of the open shop by their package name each time they are called, and
// they return amounts or words without checking them. The tests therefore take amounts before a
// purchase and compare them afterwards.
struct PlayedShop : TwoDevices {
  void SetUp() override { enter(device); }
  FieldView db() { return i().d.db; }
  Value held(const Good& good, std::string_view id = {}) { return i().goods.held(good, id); }

  void openShop(std::string_view tab) {
    hand().find<UIEngine>().openAt<CtlShopUI>(tab);
    hand().advance(0.5);
  }
  // Takes the first Button among the direct children of the item. It throws instead of returning
  // nothing, so a package without a button ends the test there.
  Button& price(std::string_view pkgName) {
    for (Node* part : hand().find<CtlShopGeneralItem>(pkgName).children())
      if (auto* button = dynamic_cast<Button*>(part)) return *button;
    throw std::logic_error("no button");
  }
  // The button that confirms bears the same words as the price, so a price of "50" is confirmed by
  // "Question/50". Where a purchase is refused, the tests press price() directly, because no
  // question is expected.
  void buy(std::string_view pkgName) {
    hand().press(price(pkgName));
    hand().advance(0.5);
    hand().press("Question/" + price(pkgName).label.words());
    hand().advance(0.2);
  }
  // What covers it: "VIP Lv. 2".
  std::string cover(std::string_view pkgName) {
    // A lock that is switched off does not count, nor do empty captions. An empty result therefore
    // means that nothing covers the item.
    for (Node* part : hand().find<CtlShopGeneralItem>(pkgName).children())
      if (auto* lock = dynamic_cast<Lock*>(part); lock && lock->on())
        for (Node* words : lock->children())
          if (words->on() && !words->caption().empty()) return words->caption();
    return "";
  }
  // Waits until the device has nothing left to send before it reads the record. The copy lives in
  // stored_ because the returned view needs an owner, so a further call replaces what an earlier
  // view showed.
  FieldView onServer() {
    hand().advance(2.5);
    hand().waitUntil([&] { return i().d.timer < 1 && game->platform.idle(); });
    stored_ = server.with([](Realm& realm) {
      return BSONObject(realm.store.read(record::player, realm.players.find("grown")));
    });
    return stored_;
  }

 private:
  BSONObject stored_;
};

TEST_F(PlayedShop, GemsFillStoresAndBuyBoosts) {
  openShop("Resources");
  const Value material = held(good::material), gems = held(good::gem);
  EXPECT_EQ(price("material2").label.words(), "50");
  buy("material2");
  EXPECT_EQ(held(good::gem), gems - 50);
  // buy() moves the game on by 0.7 seconds, so the gain is compared within a margin and not
  // exactly.
  EXPECT_NEAR(static_cast<double>(held(good::material) - material), 61'300, 500);
  buy("material3");
  ASSERT_TRUE(hand().waitUntil([&] { return cover("material1") == game->text("ResouceFull"); }))
      << cover("material1");

  openShop("Items");
  const Value hourly = i().city.hourly(kind::bank);
  EXPECT_TRUE(hand().sees("CtlShopGeneralItem/80"));
  // The second purchase must lengthen the first: about one day remains after round one, about two
  // after round two.
  for (Value days : {1, 2}) {
    buy("DoubleGold");
    EXPECT_NEAR(static_cast<double>(i().bm.getPlayerItemV2Countdown("DoubleGold")),
                static_cast<double>(days * kDay), 5000);
  }
  // Two purchases add time but not strength, so the income is twice the old one and not four
  // times.
  EXPECT_EQ(i().city.hourly(kind::bank), 2 * hourly);
  buy("allAtk1Day");
  EXPECT_TRUE(hand().waitFor("ToastMsgFast/You received All units boost +1")) << hand().screen();
  EXPECT_EQ(held(good::playerItem, "allAtk1Day"), 3);
  EXPECT_EQ(cover("StaminaUnlimited"), "VIP Lv. 2");

  // Another device has all of it.
  const Value left = held(good::gem), until = db()["playerInfo"]["money"]["doubleUntil"].GetNumber();
  // onServer() has to come before the other device enters, as that device can find only what has
  // reached the server.
  EXPECT_EQ(onServer()["playerInfo"]["gem"], left);
  enter(other);
  EXPECT_EQ(held(good::gem), left);
  EXPECT_EQ(held(good::playerItem, "allAtk1Day"), 3);
  EXPECT_EQ(db()["playerInfo"]["money"]["doubleUntil"], until);
  EXPECT_EQ(db()["playerInfo"]["advancedBuff"]["DoubleGold"], until);
}

TEST_F(PlayedShop, CoinsBuyGoodsAndSandAShield) {
  openShop("Arena");
  const Value money = held(good::money);
  buy("money");
  EXPECT_EQ(held(good::arenaCoin), 80);
  EXPECT_GE(held(good::money), money + 5000);
  buy("gem");
  // The gems cost 50 coins: 80 were left before them and 30 are stored at the end. Those 30 cannot
  // pay for a second package.
  hand().press(price("gem"));
  EXPECT_TRUE(hand().waitFor(game->text("ArenaCoinNotEnough")));

  openShop("Brotherhood");
  // The one about to be bought is already counted here.
  const Value sceptres = held(good::sceptre, "White") + 1;
  buy("sceptreWhite");
  EXPECT_EQ(held(good::broCoin), 150);
  EXPECT_EQ(held(good::sceptre, "White"), sceptres);
  hand().press(price("sceptreBlue"));
  EXPECT_TRUE(hand().waitFor(game->text("CoinNotEnough")));

  openShop("Shield");
  hand().press(price("shield3"));
  EXPECT_TRUE(game->reads("Still missing: "));
  const Value sand = held(good::timeSand);
  buy("shield1");
  ASSERT_TRUE(hand().waitUntil([&] { return getShieldCountdown(i()) > 0; }));
  // One grain pays for one second: 7200 of them buy the 2 hours checked next.
  EXPECT_NEAR(static_cast<double>(held(good::timeSand) - sand), -7200, 60);
  EXPECT_NEAR(static_cast<double>(getShieldCountdown(i())), static_cast<double>(2 * kHour), 5000);
  EXPECT_TRUE(hand().waitFor("ClosedCover/" + game->text("ShieldCover")));
  EXPECT_NE(hand().whyNot(price("shield1")), "");

  FieldView stored = onServer()["playerInfo"];
  EXPECT_EQ(stored["arena"]["arenaCoin"], 30);
  EXPECT_EQ(stored["broCoin"], 150);
  EXPECT_EQ(stored["king"]["sceptreWhite"], sceptres);
}

TEST_F(PlayedShop, ANewPlayerBuysAPalaceWithGiftsOfTheServer) {
  enter(other, annRegisters);
  // Both gifts must count although they are the same: 500 gems at the start and twice 50 make 600.
  for (int n = 0; n < 2; ++n) server.type("send Ann gems50.json");
  ASSERT_TRUE(hand().waitUntil([&] { return held(good::gem) == 600; }));
  openShop("Items");
  // Asked before the purchase, because the package leaves the shop afterwards. The local name
  // hides the helper price() in this test, while buy() still uses the helper.
  const Value price = getPlayerItemV2SalePrice(i(), "PalacePkgLv5");
  buy("PalacePkgLv5");
  EXPECT_EQ(held(good::gem), 600 - price);
  EXPECT_EQ(i().city.find(kind::palace).lv(), 5);
  EXPECT_EQ(i().city.allowance(kind::cemetery), 1);
  hand().advance(1);
  EXPECT_FALSE(hand().sees("PalacePkgLv5"));
  EXPECT_TRUE(hand().sees("PalacePkgLv7"));
}

TEST_F(PlayedShop, AVIPLevelOpensWhatItPromises) {
  hand().press("BtnVIP/VIP 1");
  hand().advance(0.5);
  EXPECT_TRUE(hand().sees("CtlVIPUI/VIP Lv. 1"));
  for (int level = 2; level <= 10; ++level) {
    hand().press("CtlVIPUI/Next level");
    hand().advance(0.1);
    EXPECT_TRUE(hand().sees("CtlVIPUI/VIP Lv. " + std::to_string(level)));
  }
  EXPECT_FALSE(hand().sees("CtlVIPUI/Next level"));

  openShop("Items");
  EXPECT_EQ(cover("ReduceScrollTime2"), "VIP Lv. 4");
  server.type("send grown vip60.json");
  ASSERT_TRUE(hand().waitFor("VIPBadge/VIP Lv. 4"));
  // The shop was not opened again, so the open panel itself has to drop the lock.
  EXPECT_EQ(cover("ReduceScrollTime2"), "");
  hand().advance(3);
  EXPECT_FALSE(hand().sees("VIPBadge"));
  openShop("Shield");
  EXPECT_TRUE(hand().sees("CtlShopGeneralItem/43,200")) << "twelve hours";

  hand().find<UIEngine>().open<CtlCasinoUI>();
  hand().advance(0.5);
  const Value gems = held(good::gem);
  hand().press("CtlCasinoUI/" + game->text("FREE") + " 1");
  ASSERT_TRUE(hand().waitFor("CtlRewardUI"));
  game->press("CtlRewardUI/BetOK");
  EXPECT_EQ(held(good::gem), gems);
  EXPECT_TRUE(hand().waitFor("CtlCasinoUI/72"));
  server.type("time +23h");
  EXPECT_TRUE(hand().waitFor("CtlCasinoUI/" + game->text("FREE") + " 1"));

  // Without its table the panel must show a question mark instead of a price.
  i().d.db["gameSettings"].RemoveField("betControl");
  EXPECT_TRUE(hand().waitFor("CtlCasinoUI/?"));
}

TEST_F(PlayedShop, ABetIsPaidCountedAndWonInOneStep) {
  Value deeds = 0;
  i().deeds.done.connect([&](const Done& done) { deeds += done.deed == deed::betGold ? done.amount : 0; });
  // Adds up scrolls of level 1 and items. Other winnings are left out, which is why the tiles
  // below are counted by their caption.
  auto stock = [&] {
    Value sum = 0;
    for (FieldView scroll : db()["scrolls"]) sum += scroll["lv1Count"].GetNumber();
    for (FieldView item : db()["items"]) sum += item["count"].GetNumber();
    return sum;
  };
  const Value before = stock();
  hand().find<UIEngine>().open<CtlCasinoUI>();
  hand().advance(0.5);
  // Ten bets cost as much as nine: 9 × 3,400 = 30,600 and 9 × 8 = 72.
  for (const char* price : {"3,400", "30,600", "8", "72"})
    EXPECT_TRUE(hand().sees(std::string("CtlCasinoUI/") + price)) << price;
  hand().press("CtlCasinoUI/30,600");
  ASSERT_TRUE(hand().waitFor("CtlRewardUI"));
  hand().advance(0.5);
  int shown = 0, single = 0;
  for (Node* tile : hand().find<GoodTile>().parent()->children()) {
    // Tiles that are switched off stay among the children and must not be counted.
    shown += tile->on();
    for (Node* part : tile->children()) single += tile->on() && part->caption() == "1";
  }
  EXPECT_EQ(shown, 10);
  EXPECT_EQ(stock() - before, single) << "each scroll and item that was shown";
  EXPECT_EQ(deeds, 10);
  EXPECT_TRUE(i().quests.daily.isReady("task16"));
  FieldView stored = onServer();
  // The sum counts ten bets at the full price, 10 × 3,400, and not the 30,600 that were asked for
  // them.
  EXPECT_EQ(stored["bet"]["goldBet"]["inputSum"], 34'000);
  EXPECT_EQ(stored["bet"]["goldBet"]["outputSum"], db()["bet"]["goldBet"]["outputSum"]);
}

}  // namespace
