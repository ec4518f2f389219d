// What can be won, on the sheet of the kit: as tiles, and as the popup shows it.
#include "core/Goods.h"
#include "storage/Database.h"
#include "ui/CtlRewardUI.h"
#include "ui/KitSheet.h"

void KitSheet::showGoods() {
  // The lots below name ids such as scroll28, item3 and box1, so their entries go into the
  // database before the tiles are set. A toast in showScreens() names item3 too, and the
  // constructor runs this method ahead of that one.
  i.d.db.Merge(BSONObject(R"({
    "Scrolls":{"scroll28":{"scrollName":"SpearmanAtk","unlockUnit":"Spearman","atk":1},
               "scroll8":{"scrollName":"WarofGod","unlockUnit":"null"}},
    "CompoundScrolls":{"compoundScroll7":{"scrollName":"CrossbowmanBoth","unlockUnit":"Crossbowman","atkAccuracy":1}},
    "items":{"item3":{"itemName":"ironOre"}},
    "gameSettings":{"itemControl":{
      "allAtk1Day":{"type":"unitBuff","subType":"atk","scope":"all","buffEffect":20},
      "box1":{"type":"treasureBox","subType":"scrollItem"},"ShadowCard":{"type":"shadowCard"}}}})"));
  const std::vector<Lot> lots{{&good::money, "", 12'345'678},
                              {&good::scroll, "scroll28", 1},
                              {&good::compoundScroll, "compoundScroll7", 1},
                              {&good::scroll, "scroll8", 1},
                              {&good::item, "item3", 12},
                              {&good::item, "", 0},
                              {&good::playerItem, "allAtk1Day", 2},
                              {&good::playerItem, "box1", 1},
                              {&good::playerItem, "ShadowCard", 1},
                              {&good::vipPoints, "", 30},
                              {&good::sceptre, "White", 5},
                              {&good::sceptre, "Green", 4},
                              {&good::sceptre, "Blue", 3},
                              {&good::sceptre, "Purple", 2},
                              {&good::sceptre, "Orange", 1},
                              {&good::pearl, "", 1},
                              {&good::obsidian, "", 1}};
  constexpr float kColumns = 2;
  // 17 lots in two columns give 8.5, rounded up to 9 rows, as the odd last tile needs a row of its
  // own.
  const float rows = std::ceil(static_cast<float>(lots.size()) / kColumns);
  Node& on = add("GoodTile", rows * (GoodTile::size.h + look::gap));
  Point at;
  for (const Lot& lot : lots) {
    on.make<GoodTile>(Box{at.x, at.y, GoodTile::size.w, GoodTile::size.h}).set(lot);
    at.x += GoodTile::size.w + look::gap;
    // Keeps two tiles to a row, in step with kColumns: after the first, x is one width and a gap,
    // still under 1.5 widths while the gap is less than half a tile; after the second it is
    // beyond, and the next row begins.
    if (at.x > 1.5f * GoodTile::size.w) at = {0, at.y + GoodTile::size.h + look::gap};
  }

  Node& popups = add("CtlRewardUI", 140);
  screen(popups, 0, 0).makeHidden<CtlRewardUI>().add({{lots[1]}});
  // The pair of reverse iterators builds a list of the same lots from the last to the first.
  screen(popups, 1, 0).makeHidden<CtlRewardUI>().add({{lots.rbegin(), lots.rend()}, "vipChest"});
}
