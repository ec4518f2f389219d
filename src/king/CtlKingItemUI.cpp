#include "king/CtlKingItemUI.h"

#include "core/Goods.h"
#include "king/Exchange.h"

Lot CtlKingItem::lot() const {
  size_t space = id().find(' ');
  const Good* good = findGood(id().substr(0, space));
  if (!good) return {};
  std::string of = id().substr(space + 1);
  return {good, of, i_.goods.held(*good, of)};
}

void CtlKingItem::update() {
  Lot now = lot();
  if (!now.good || (now.good == shown_.good && now.id == shown_.id && now.amount == shown_.amount)) return;
  tile_.set(shown_ = now);
}

CtlKingItemUI::CtlKingItemUI(Parent parent) : Piece(parent, Place::inside()) {
  items_.whenEmpty.set("NoKingItems"_t);
  items_.chosen = [this](const std::string& id) {
    Lot lot;
    for (int n = 0; n < items_.count(); ++n)
      if (!id.empty() && items_.row(n).id() == id) lot = items_.row(n).lot();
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
