// What the shops list, what it costs, and what a yes changes.
#include "shop/ShopItem.h"

#include "battle/BattleRules.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "engine/Platform.h"
#include "shop/ShopRules.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

// The player "grown" with small shops.
BSONObject player() {
  BSONObject player = serverPlayer("grown");
  player["playerInfo"]["gem"] = 5000;
  player["playerInfo"]["vip"] = BSONObject(R"({"currentPoints":1,"matchWinStreak":0})");
  // Merged, so the other settings of the server's tables stay. Luck lasts 2,160,000 seconds, which
  // are the 25 days that a test below expects.
  player["gameSettings"].Merge(BSONObject(R"({
    "constControl": {"SHOP_RES_MONEY_EXPONENT": 100, "SHOP_RES_MONEY_TIMES": 100},
    "itemControlV2": {
      "DoubleLoot": {"minVersion": 1000}, "StaminaLimit": {"gemPrice": 0},
      "Luck": {"gemPrice": 5, "inShop": true, "shopOrder": 0, "time": 2160000}}})"));
  // Replaces the shops as a whole, so the lists can be compared word for word. Some entries are
  // there to be refused: they lack a price or name a good that their shop cannot sell.
  player["gameSettings"]["shopControl"] = BSONObject(R"({
    "resource": {"half": {"goodType": "money", "refill": 50}, "none": {"goodType": "money"},
                 "luck": {"goodType": "luck", "refill": 5}},
    "item": {"exp": {"goodType": "exp", "amount": 200, "price": 50}, "gem": {"goodType": "gem", "amount": 9, "price": 1}},
    "arena": {"gem": {"goodType": "gem", "amount": 10, "price": 50}, "free": {"goodType": "gem", "amount": 10},
              "luck": {"goodType": "luck", "amount": 10, "price": 5}},
    "brotherhood": {"green": {"goodType": "sceptre", "goodQuality": "Green", "amount": 2, "price": 100},
                    "pink": {"goodType": "sceptre", "goodQuality": "Pink", "amount": 2, "price": 1}},
    "shield": {"two": {"hours": 2}, "none": {}}})");
  return player;
}

// Each test has a game of its own, made from the printed player. `game` has to stand before `i`,
// which refers into it.
struct ShopItemTest : testing::Test {
  RulesGame game{player().Print()};
  DataEngine& i = game.i;

  std::string names(const ShopKind& kind) {
    std::string names;
    for (const ShopItem& item : listed(i, kind)) names += item.pkgName + ' ';
    return names;
  }
  // Asks and says yes at once. The sale itself is made by gemUsage, and the result tells whether
  // it went through.
  bool buy(const ShopItem& item) {
    item.ask();
    return i.gemUsage.doGemUsage();
  }
};

TEST_F(ShopItemTest, IsListedWithAPriceInItsOrder) {
  // "none" has no refill and "luck" is not sold this way, so neither is listed.
  EXPECT_EQ(names(shop::resource), "half ");
  EXPECT_EQ(names(shop::item), "exp gem ");
  // "free" has no price and is left out. "luck" is listed, though a test below shows that it
  // cannot be bought.
  EXPECT_EQ(names(shop::arena), "gem luck ");
  EXPECT_EQ(names(shop::shield), "two ");
  EXPECT_EQ(names(shop::playerItem), "allAtk1Day allHealth1Day allAtk7Day allHealth7Day ");
  EXPECT_EQ(names(shop::playerItemV2),
            "Luck DoubleGold DoubleMaterial ReduceBuildingTime ReduceScrollTime ReduceScrollTime2 "
            "StaminaUnlimited ReduceWWTS ReduceWWTS2 PalacePkgLv7 PalacePkgLv9 ");
  // With 60 points his VIP level is high enough for one more shield.
  i.d.db["playerInfo"]["vip"]["currentPoints"] = 60;
  EXPECT_EQ(names(shop::shield), "two vipShield ");
  // Without shopControl three shops are empty, while the shields fall back on a list of their own.
  i.d.db["gameSettings"].RemoveField("shopControl");
  EXPECT_EQ(names(shop::resource) + names(shop::item) + names(shop::arena), "");
  EXPECT_EQ(names(shop::shield), "shield1 shield2 shield3 vipShield ") << "the usual ones";
}

TEST_F(ShopItemTest, TakesItsPriceForWhatItBrings) {
  struct Case {
    const ShopKind& kind;
    std::string pkgName;
    std::string_view paidWith;
    Value price;
    std::string_view changed;
    Value after;  // 0: more than before
  };
  // Asked before the first sale, as the cases below change the player.
  const Value package = getPlayerItemV2SalePrice(i, "PalacePkgLv7");
  // The cases share one game and run in this order. The first DoubleGold lasts until now + kDay;
  // the second adds another day, hence 2 * kDay.
  const Case cases[] = {
      {shop::playerItem, "allAtk1Day", "playerInfo.gem", 50, "playerInfo.items.allAtk1Day", 3},
      {shop::playerItemV2, "DoubleGold", "playerInfo.gem", 60, "playerInfo.money.doubleUntil",
       RulesGame::now + kDay},
      {shop::playerItemV2, "DoubleGold", "playerInfo.gem", 60, "playerInfo.advancedBuff.DoubleGold",
       RulesGame::now + 2 * kDay},
      {shop::playerItemV2, "Luck", "playerInfo.gem", 5, "playerInfo.advancedBuff.Luck",
       RulesGame::now + 25 * kDay},
      {shop::playerItemV2, "PalacePkgLv7", "playerInfo.gem", package, "buildings.palaceLv", 7},
      {shop::item, "exp", "playerInfo.gem", 50, "playerInfo.prestige", 0},
      {shop::arena, "gem", "playerInfo.arena.arenaCoin", 50, "playerInfo.gem", 0},
      {shop::brotherhood, "green", "playerInfo.broCoin", 100, "playerInfo.king.sceptreGreen", 0},
  };
  i.lng.updateLngData("EN", BSONObject(R"({"LuckTitle": "Luck"})"));
  for (const auto& [kind, pkgName, paidWith, price, changed, after] : cases) {
    SCOPED_TRACE(pkgName);
    // Both are read before the sale, as the price and the gain are measured against them.
    const Value before = game.at(paidWith).GetNumber(), had = game.at(changed).GetNumber();
    ShopItem item(i, kind, pkgName);
    EXPECT_FALSE(item.whyNot());
    EXPECT_TRUE(buy(item));
    EXPECT_EQ(game.at(paidWith), before - price);
    const Value now = game.at(changed).GetNumber();
    // Where `after` is 0 the exact gain is left open and only has to be more than nothing.
    EXPECT_TRUE(after ? now == after : now > had) << now;
  }
  // A sceptre that was bought must not count as one found today.
  EXPECT_EQ(countedToday(i.d.db, good::sceptre, "Green", i.d.serverTime), 0) << "chests would hold fewer";
}

TEST_F(ShopItemTest, TakesNothingForNothing) {
  ShopItem package(i, shop::playerItemV2, "PalacePkgLv9");
  package.ask();
  // The offer was good when it was made. Now he has the palace that it would bring, so the yes has
  // to be checked again.
  i.d.db["buildings"]["palaceLv"] = 9;  // while he is asked
  // Taken after the palace was changed, so that only a sale could make a difference at the end.
  const std::string before = i.d.db.Print();
  EXPECT_FALSE(i.gemUsage.isValid());
  EXPECT_FALSE(i.gemUsage.doGemUsage());
  // Each is refused for a reason of its own kind: no such good, no price, an unknown name, a VIP
  // level too low, or a palace that he already has.
  for (const auto& [kind, pkgName] : {std::pair{&shop::item, "gem"},
                                      {&shop::arena, "luck"},
                                      {&shop::arena, "free"},
                                      {&shop::arena, "unknown"},
                                      {&shop::brotherhood, "pink"},
                                      {&shop::playerItemV2, "StaminaUnlimited"},  // his VIP level is too low
                                      {&shop::playerItemV2, "PalacePkgLv9"}}) {
    ShopItem item(i, *kind, pkgName);
    EXPECT_TRUE(item.whyNot()) << pkgName;
    // The yes is tried in spite of whyNot(), since the sale has to refuse by itself.
    EXPECT_FALSE(buy(item)) << pkgName;
  }
  EXPECT_EQ(i.d.db.Print(), before);
}

TEST_F(ShopItemTest, AStoreIsFilledByAPartOfItsRoom) {
  Field money = i.d.db["playerInfo"]["money"];
  ShopItem half(i, shop::resource, "half");
  // Half the room, with a half rounded to the even number: 2.5 gives 2, 3.5 gives 4 and 0.5 gives
  // 0.
  for (auto [room, amount] : {std::pair{5, 2}, {7, 4}, {2, 1}, {1, 0}, {0, 0}}) {
    money["curPoints"] = money["maxPoints"].GetNumber() - room;
    EXPECT_EQ(half.brings().amount, amount);
    // Room for 1 still counts as full, because the refill would bring nothing.
    EXPECT_EQ(half.isFull(), amount == 0) << room;
  }
  // Full is full for coins, too.
  i.d.db["gameSettings"]["shopControl"]["arena"]["gem"]["goodType"] = "money";
  // The last round of the loop left no room, so the store is still full here.
  ShopItem coins(i, shop::arena, "gem");
  EXPECT_TRUE(coins.isFull());
  EXPECT_FALSE(buy(coins));
}

TEST_F(ShopItemTest, TheLogTellsWhatCantBeSold) {
  // Drops what was logged while the game was set up.
  game.platform.log.clear();
  i.shop.start();
  std::string told;
  for (const auto& line : game.platform.log.lines()) told += line.text + '\n';
  // The whole text is compared, so order counts and nothing else may be told. DoubleLoot, with its
  // minVersion of 1000, is neither listed nor mentioned.
  EXPECT_EQ(told,
            "gameSettings.shopControl.resource.none: no price\n"
            "gameSettings.shopControl.resource.luck: no price\n"
            "gameSettings.itemControlV2.StaminaLimit: no price\n"
            "gameSettings.shopControl.item.gem: no such good\n"
            "gameSettings.shopControl.arena.free: no price\n"
            "gameSettings.shopControl.arena.luck: no such good\n"
            "gameSettings.shopControl.brotherhood.pink: no such good\n"
            "gameSettings.shopControl.shield.none: no price\n");
}

TEST_F(ShopItemTest, NobodyPaysForWhatHisStoreCantTake) {
  i.d.db["gameSettings"]["shopControl"]["arena"]["gold"] =
      BSONObject(R"({"goodType": "money", "amount": 5000, "price": 20})");
  const ShopItem gold(i, shop::arena, "gold");
  Field money = i.d.db["playerInfo"]["money"];
  EXPECT_EQ(gold.brings().amount, 5000);
  money["curPoints"] = money["maxPoints"].GetNumber() - 100;
  // What he is offered shrinks to the room that is left, and the store is not full until there is
  // none.
  EXPECT_EQ(gold.brings().amount, 100);
  EXPECT_FALSE(gold.isFull());
  money["curPoints"] = money["maxPoints"];
  EXPECT_TRUE(gold.isFull());

  // It goes on filling while he is asked.
  for (const ShopItem& item : {gold, ShopItem(i, shop::resource, "half")}) {
    SCOPED_TRACE(item.pkgName);
    auto leave = [&](Value room) { money["curPoints"] = money["maxPoints"].GetNumber() - room; };
    // Room for 10,000 makes both offers 5000: gold by its fixed amount, half by 50 percent.
    leave(10'000);
    item.ask();
    EXPECT_EQ(i.gemUsage.gemUsageInfo["amount"], 5000);
    // 4500 is nine tenths of the 5000 he was promised and still passes; one less does not.
    leave(4500);
    EXPECT_TRUE(i.gemUsage.isValid());
    leave(4499);
    // Taken after leave(), which itself writes to the tree.
    const std::string before = i.d.db.Print();
    EXPECT_FALSE(i.gemUsage.isValid());
    EXPECT_FALSE(i.gemUsage.doGemUsage());
    EXPECT_EQ(i.d.db.Print(), before);
  }
}

// --- Victories in a row

TEST_F(ShopItemTest, VictoriesInARowPayLongerEachTime) {
  Field reports = i.d.db["battles"];
  // Only "a" can pay: "b" is a campaign and "c" has no stars.
  reports["attackReports"] =
      BSONObject(R"([{"urid":"a","mode":"normal","stars":2},{"urid":"b","mode":"campaign","stars":3},
                                            {"urid":"c","mode":"normal","stars":0}])");
  Field vip = i.d.db["playerInfo"]["vip"];
  // Credits one report with the given streak and returns how much money really arrived.
  auto pay = [&](const char* urid, Value streak) {
    const Value before = i.goods.held(good::money);
    vip["matchWinStreak"] = streak;
    i.battle.attacks.credited(Report(i, Report::attacker, urid));
    return i.goods.held(good::money) - before;
  };
  // Each victory in the row adds 220 * 5 = 1100. At first three count at most, so a fourth still
  // pays 3300.
  EXPECT_EQ(pay("a", 1), 220 * 5);
  EXPECT_EQ(pay("a", 3), 3300);
  EXPECT_EQ(pay("a", 4), 3300);
  // With 10 points the fourth counts as well: 4 * 1100 = 4400.
  vip["currentPoints"] = 10;
  EXPECT_EQ(pay("a", 4), 4400);
  EXPECT_EQ(pay("b", 4) + pay("c", 0), 0);

  // He reads what has come, and what found no room.
  Field money = i.d.db["playerInfo"]["money"];
  // 4400 are due each time. With room for 400, the other 4000 are lost and he is told so first;
  // with no room the victories are not mentioned.
  for (auto [room, said] :
       {std::pair{4400, "Victories in a row: 4. Your banks pay you 4,400 gold!\n"},
        {400, "Your store had no room for 4,000 gold\nVictories in a row: 4. Your banks pay you 400 gold!\n"},
        {0, "Your store had no room for 4,400 gold\n"}}) {
    money["curPoints"] = money["maxPoints"].GetNumber() - room;
    // Takes away the messages of earlier payments, so that only those of the next one are
    // compared.
    game.toasts();
    EXPECT_EQ(pay("a", 4), room);
    EXPECT_EQ(game.toasts(), said);
  }
}

}  // namespace
