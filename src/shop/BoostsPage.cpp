/*
 * Gathers the boosts that haven't run out from two places in the player's record and shows them as
 * rows. update() builds the list each time, but fills the rows only when it differs from the one
 * shown.
 */
#include "shop/BoostsPage.h"

#include "core/Goods.h"
#include "inventory/PlayerItems.h"
#include "shop/ShopItem.h"
#include "storage/Database.h"

std::vector<BoostsPage::Boost> BoostsPage::running() const {
  std::vector<Boost> all;
  auto add = [&all](Lot lot, std::string desc, Value until) {
    all.push_back({std::move(lot), std::move(desc), until});
  };
  // This record can hold other items too, so the kind is tested as well as the time.
  for (auto [id, until] : FieldView(i.d.db)["buff"])
    if (until > i.d.serverTime && PlayerItem(i, id).kind() == PlayerItem::unitBuff)
      add({&good::playerItem, id, 1}, getPlayerItemDesc(i, id), until.GetNumber());
  for (auto [name, until] : FieldView(i.d.db)["playerInfo"]["advancedBuff"]) {
    const ShopItem item(i, shop::playerItemV2, name);
    if (until > i.d.serverTime && item.entry()) add(item.brings(), item.desc(), until.GetNumber());
  }
  return all;
}

void BoostsPage::update() {
  std::vector<Boost> now = running();
  // shown_ has no value at first, so even an empty list is filled once.
  if (shown_ == now) return;
  shown_ = std::move(now);
  boosts_.fill(*shown_, [](Row& row, const Boost& boost) { row.bind(boost); });
}

void BoostsPage::Row::bind(const Boost& boost) {
  tile.set(boost.lot);
  desc.set(boost.desc);
  desc.down = Align::start;
  left.until(boost.until);
}
