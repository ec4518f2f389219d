/*
 * Lays out the shop pages and keeps their lists current. A page's timer calls fill() every 0.3
 * seconds, which lists the items of its kinds and compares their names with those shown. Prices
 * and refusals aren't compared, since the rows update these themselves.
 */
#include "shop/CtlShopUI.h"

#include "battle/Shield.h"
#include "core/Goods.h"
#include "inventory/CtlInventoryUI.h"
#include "storage/Database.h"

CtlShopUI::CtlShopUI(UIEngine& engine) : Panel(engine, "BtnShop"_t) {
  tabs_.mostInARow = 7;
  tabs_.action("BtnInventory"_t, [this] { u.openAt<CtlInventoryUI>("PlayerItems"); });
}

ShopPage::ShopPage(Parent parent, std::vector<const ShopKind*> kinds, const Good* coins)
    : Piece(parent, Place::inside()), kinds_(std::move(kinds)), coins_(coins) {
  held_.show(coins);
  if (coins) {
    held_.icon.set(coins->picture);
    // The line for the coins is cut off first; without coins the list gets the whole page.
    Room line(room_.top(32));
    held_.place(line.left(140));
    source_.set(Words::key(std::string(coins->name) + "Hint"));
    source_.place(line.rest());
  }
  items_.place(room_.rest());
  items_.whenEmpty.set("NothingToBuy"_t);
}

void ShopPage::update() {
  if (coins_) held_.set(i.goods.held(*coins_));
}

void ShopPage::fill() {
  std::vector<ShopItem> items;
  // The order of `kinds` is the order on the page.
  for (const ShopKind* kind : kinds_)
    for (ShopItem& item : listed(i, *kind)) items.push_back(std::move(item));
  std::vector<std::string> names;
  for (const ShopItem& item : items) names.push_back(item.pkgName);
  if (shown_ == names) return;
  shown_ = std::move(names);
  items_.fill(items, [](CtlShopGeneralItem& row, const ShopItem& item) { row.bind(item); });
}

void ShieldPage::update() {
  // The base still has to run, as this override replaces it.
  ShopPage::update();
  if (getShieldAvaiableCountdown(i) > 0)
    cover_.close(FieldView(i.d.db)["battles"]["shieldNextAvaiable"].GetNumber(), "ShieldCover"_t);
  else
    cover_.open();
}
