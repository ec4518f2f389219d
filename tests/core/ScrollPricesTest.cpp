/*
 * Checks what scrolls cost and what they bring. Activation costs and sale prices are worked out
 * from the tables inside a player tree, and a gap in those tables must show as an unknown amount
 * or a price of 0. The last test spends and adds copies through the goods of a running engine,
 * where each level has a count of its own.
 */
#include "core/ScrollPrices.h"

#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

// Writes lots in the order of the cost, so the expected strings check order too. A lot without an
// id goes by the name of its good, and an unknown amount becomes "?".
std::string written(const Cost& cost) {
  std::string text;
  for (const Lot& lot : cost.lots())
    text += (lot.id.empty() ? std::string(lot.good->name) : lot.id) + ' ' +
            (lot.amount == Cost::unknown ? "?" : std::to_string(lot.amount)) + ", ";
  return text;
}

TEST(ScrollPrices, AnActivationTakesMoreTheBetterTheScrollIs) {
  BSONObject player = serverPlayer("grown");
  EXPECT_EQ(written(activationCost(player, "scroll28")),
            "scroll28 3, item3 3, item4 3, money 2000, timeSand 240, ");
  EXPECT_EQ(written(activationCost(player, "compoundScroll1")),
            "scroll18 1, scroll19 1, item3 1, item4 1, money 400, timeSand 60, ");
  // A part that no table knows leaves its own lot unknown, while the other lots keep their
  // amounts.
  player["Scrolls"]["scroll28"]["part1"] = "unheard";
  player["CompoundScrolls"]["compoundScroll1"]["com2"] = "unheard";
  EXPECT_EQ(written(activationCost(player, "scroll28")),
            "scroll28 3, item ?, item4 3, money 2000, timeSand 240, ");
  EXPECT_EQ(written(activationCost(player, "compoundScroll1")),
            "scroll18 1, scroll ?, item3 1, item4 1, money 400, timeSand 60, ");
  EXPECT_EQ(written(activationCost(player, "scroll200")), "scroll200 1, item ?, money ?, timeSand ?, ");
}

TEST(ScrollPrices, EveryScrollOfTheServerCanBePaid) {
  BSONObject player = serverPlayer();
  int scrolls = 0;
  eachScroll(player, [&](const ScrollKind&, const std::string& id, FieldView row) {
    ++scrolls;
    EXPECT_TRUE(player["Units"][row["unlockUnit"].str()]) << id;
    Cost cost = activationCost(player, id);
    for (const Lot& lot : cost.lots()) EXPECT_NE(lot.amount, Cost::unknown) << id;
  });
  // The exact count keeps the test from passing when the loop finds few scrolls or none.
  EXPECT_EQ(scrolls, 3 * 22);
}

TEST(ScrollPrices, EachLevelIsWorthTwiceTheOneBelow) {
  BSONObject player(
      R"({"gameSettings": {"scrollSellRatio": 33, "itemSellBase": 50}, "buildings": {"palaceLv": 0},
                        "Scrolls": {"scroll18": {"money": 999}}, "items": {"item1": {}}})");
  // 999 * 33 / 100 is 329.67, and the fraction is dropped before the level counts: level 5 gives
  // 329 * 2^4 = 5264, not 5274.
  EXPECT_EQ(sellPrice(player, "scroll18"), 329);
  EXPECT_EQ(sellPrice(player, "scroll18", 5), 329 * 16);
  // Palace level 0 sells like level 1: 50 * 1. At level 5 it is 50 * 5 = 250.
  EXPECT_EQ(sellPrice(player, "item1"), 50);
  player["buildings"]["palaceLv"] = 5;
  EXPECT_EQ(sellPrice(player, "item1"), 250);
  EXPECT_EQ(sellPrice(player, "scroll19"), 0);
  EXPECT_EQ(sellPrice(player, "item2"), 0);
}

TEST(ScrollPrices, CopiesOfALevelArePaidFromThatLevel) {
  RulesGame game(serverPlayer("grown").Print());
  Goods& goods = game.i.goods;
  EXPECT_TRUE(goods.spend({{copiesOf("scroll18", 2), "scroll18", 2}}, "test"));
  // The first purchase left one copy of level 2, so a second one for two is refused and takes
  // nothing, neither that copy nor any of level 1.
  EXPECT_FALSE(goods.spend({{copiesOf("scroll18", 2), "scroll18", 2}}, "test"));
  goods.inc(copiesOf("compoundScroll1", 5), "compoundScroll1", 1);
  EXPECT_EQ(game.at("scrolls.scroll18.lv1Count"), 3);
  EXPECT_EQ(game.at("scrolls.scroll18.lv2Count"), 1);
  EXPECT_EQ(game.at("compoundScrolls.compoundScroll1.lv5Count"), 1);
}

}  // namespace
