/*
 * Shows inventory entries for a list of ids and keeps one of them chosen. set fills the rows and
 * then passes through choose, which resizes the list, marks the row and tells the owner; scrolling
 * to that row waits for the next onFrame.
 */
#include "inventory/StockList.h"

StockList::StockList(Parent parent, const Stock& stock, Place wide, Size cell)
    : RowList(parent, wide, cell), wide_(wide), narrow_(Room(wide).left(narrow)) {
  keepsPlace = true;
  make = [&stock](Node& list) -> CtlInventoryItem& { return list.makeHidden<CtlInventoryItem>(stock); };
}

void StockList::set(std::vector<std::string> ids) {
  if (ids == ids_) return;
  ids_ = std::move(ids);
  fill(ids_,
       [this](CtlInventoryItem& row, const std::string& id) { row.bind(id, [this, id] { choose(id); }); });
  // A choice whose id has left the list falls back to none.
  bool isThere = std::ranges::find(ids_, choice_) != ids_.end();
  choose(isThere ? choice_ : "");
}

void StockList::choose(const std::string& id) {
  choice_ = id;
  place(id.empty() ? wide_ : narrow_);
  for (int n = 0; n < count(); ++n) row(n).chosen = row(n).id() == id;
  isMoved_ = true;
  if (chosen) chosen(id);
}

void StockList::onFrame(float dt) {
  RowList::onFrame(dt);
  if (!std::exchange(isMoved_, false)) return;
  for (int n = 0; n < count(); ++n)
    if (row(n).chosen) reveal(row(n));
}
