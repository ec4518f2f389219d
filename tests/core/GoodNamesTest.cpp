// Names and pictures of goods, with the tables that the server gives out.
#include "core/Goods.h"
#include "core/PlayerItem.h"
#include "core/ScrollKind.h"
#include "core/ScrollPrices.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

struct GoodNamesTest : testing::Test {
  RulesGame game{serverPlayer("grown").Print()};
  DataEngine& i = game.i;

  // A name that still ends with "Name" is a text key such as scroll28Name for which no text was
  // found, and "?" is what an empty id gives. Neither may reach the player.
  void expectShown(const Lot& lot) {
    SCOPED_TRACE(lot.id);
    std::string name = i.goods.getShowName(lot), picture = i.goods.getPicture(lot);
    EXPECT_FALSE(name.empty() || name == "?" || name.ends_with("Name")) << name;
    EXPECT_TRUE(game.platform.pictures.find(picture)) << picture;
  }
};

TEST_F(GoodNamesTest, WhateverTheTablesNameIsThereAndCanBeShown) {
  FieldView db = i.d.db;
  for (const ScrollKind& kind : kScrollKinds)
    for (auto [id, row] : db[kind.table]) {
      expectShown({&copiesOf(id, 1), id, 1});
      // Rows may lack these fields, and a missing one passes. One that is there has to lead to an
      // existing item, or for com1 and com2 to an existing scroll.
      for (const char* part : {"part1", "part2"})
        EXPECT_TRUE(!row[part] || !itemNamed(db, row[part]).empty()) << id;
      for (const char* part : {"com1", "com2"})
        EXPECT_TRUE(!row[part] || !scrollNamed(db, row[part]).empty()) << id;
    }
  for (auto [id, item] : db["items"]) expectShown({&good::item, id, 1});
  for (auto [id, item] : db["gameSettings"]["itemControl"]) expectShown({&good::playerItem, id, 1});
}

TEST_F(GoodNamesTest, ANameTellsUnitAttributeQualityAndKind) {
  // The level comes from the good that copiesOf returns and not from the id: scroll18 with level 3
  // ends in "Lv. 3", while the plain scroll good shows no level.
  const std::pair<Lot, std::string> cases[] = {
      {{&good::scroll, "scroll28"}, "Spearman - Attack (Scroll)"},
      {{&good::compoundScroll, "compoundScroll6"}, "Spearman - Armor (Scroll)"},
      {{&copiesOf("scroll18", 3), "scroll18"}, "Swordsman - Attack (Scroll) Lv. 3"},
      {{&good::scroll, "scroll8"}, "War of God (Scroll)"},
      {{&good::item, "item3"}, "Iron ore (Item)"},
      {{&good::item, ""}, "?"},
      {{&good::sceptre, "Blue"}, "Blue - Scepter"},
      {{&good::playerItem, "cavalryHealth7Day"}, "Cavalry boost"},
      {{&good::playerItem, "box1"}, "King's chest - Scrolls & items"}};
  for (const auto& [lot, name] : cases) EXPECT_EQ(i.goods.getFullName(lot), name);
  // A text from the server replaces the name put together from unit and attribute, but the kind is
  // still added behind it.
  i.lng.updateLngData("EN", BSONObject(R"({"scroll28Name":"Sharp tips"})"));
  EXPECT_EQ(i.goods.getFullName({&good::scroll, "scroll28"}), "Sharp tips (Scroll)")
      << "the server's own name";
}

}  // namespace
