// The entries of a stock side by side, and room for a pane beside them.
#pragma once

#include "inventory/CtlInventoryItem.h"

class StockList : public ChoiceList<CtlInventoryItem> {
 public:
  static constexpr float narrow = 2 * CtlInventoryItem::size.w + look::gap;
  static Place beside(Room all) { return besideList(all, narrow); }

  StockList(Parent parent, const Stock& stock, Place wide, Size cell)
      : ChoiceList(parent, wide, narrow, cell) {
    make = [&stock](Node& list) -> CtlInventoryItem& { return list.makeHidden<CtlInventoryItem>(stock); };
  }
};
