/*
 * Fills the page of the player's items from the database, and keeps each row's tile, words, button
 * and countdown in step with it.
 */
#include "inventory/CtlPlayerItemUI.h"

#include "core/Goods.h"
#include "inventory/PlayerItems.h"
#include "storage/Database.h"
#include "ui/Usable.h"

void CtlPlayerItemUI::update() {
  // One that he has just used up stays, with its countdown, until he comes back.
  auto isSeen = [this](const std::string& id) { return shown_ && std::ranges::count(*shown_, id) > 0; };
  std::vector<std::string> held;
  for (auto [id, count] : i.d.db["playerInfo"]["items"])
    if ((count.GetNumber() > 0 || isSeen(id)) && PlayerItem(i, id).kind() != PlayerItem::none)
      held.push_back(id);
  // While the ids stay the same the rows are kept, since each row's own update() brings in new
  // counts and times.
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
  setUsable(activate_, i.goods.lacking({{good::playerItem, id_, 1}}));
  Value until = i.d.db["buff"][id_].GetNumber();
  // The countdown is there only while the boost ends later than the server's time.
  left_.show(until > i.d.serverTime);
  left_.until(until);
}

void CtlPlayerItem::activate() { usePlayerItem(i, id_); }
