#include "inventory/CtlPlayerItemUI.h"

#include "inventory/PlayerItems.h"
#include "storage/Database.h"

void CtlPlayerItemUI::update() {
  std::vector<std::string> held;
  for (auto [id, count] : i.d.db["playerInfo"]["items"])
    if (count.GetNumber() > 0 && PlayerItem(i, id).kind() != PlayerItem::none) held.push_back(id);
  if (shown_ == held) return;
  shown_ = held;
  items_.fill(held, [](CtlPlayerItem& row, const std::string& id) { row.bind(id); });
}

void CtlPlayerItem::bind(const std::string& id) {
  id_ = id;
  update();
}

void CtlPlayerItem::update() {
  if (id_.empty()) return;
  tile_.set({&good::playerItem, id_, i.d.db["playerInfo"]["items"][id_].GetNumber()});
  desc_.set(getPlayerItemDesc(i, id_));
  activate_.show(PlayerItem(i, id_).kind() != PlayerItem::shadowCard);
  Value until = i.d.db["buff"][id_].GetNumber();
  left_.show(until > i.d.serverTime);
  left_.until(until);
}

void CtlPlayerItem::activate() { usePlayerItem(i, id_); }
