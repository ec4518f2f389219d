/*
 * Lists the king's stock under ids made of good and sort, and turns the pressed id back into a lot
 * for the exchange beside the list.
 */
#include "king/CtlKingItemUI.h"

#include "core/Goods.h"
#include "king/Exchange.h"

namespace {

// Of an entry.
Lot lotOf(const DataEngine& i, const std::string& id) {
  // Only the first space divides. A jewel has an empty second part, so its id ends with the space.
  size_t space = id.find(' ');
  const Good* good = findGood(id.substr(0, space));
  if (!good) return {};
  std::string of = id.substr(space + 1);
  return {good, of, i.goods.held(*good, of)};
}

}  // namespace

void CtlKingItem::update() {
  Lot now = lotOf(i_, id());
  // The tile is set again only when the lot, amount included, differs.
  if (!now.good || now == shown_) return;
  tile_.set(shown_ = now);
}

CtlKingItemUI::CtlKingItemUI(Parent parent) : Piece(parent, Place::inside()) {
  items_.whenEmpty.set("NoKingItems"_t);
  items_.chosen = [this](const std::string& id) {
    const Lot lot = lotOf(i, id);
    if (lot.good && getQuality(lot) == 0) {
      u.toast(text("CantExchangeItem"), "red");
      return items_.choose("");
    }
    exchange_.choose(lot);
  };
}

void CtlKingItemUI::update() {
  std::vector<std::string> ids;
  for (const Lot& lot : kingStock(i)) ids.push_back(std::string(lot.good->name) + ' ' + lot.id);
  items_.set(std::move(ids));
}
