// The entries of a stock side by side. Beside the one that was pressed a pane opens, and the list gets narrow.
#pragma once

#include "engine/RowList.h"
#include "inventory/CtlInventoryItem.h"

class StockList : public RowList<CtlInventoryItem> {
 public:
  static constexpr float narrow = 2 * (CtlInventoryItem::size.w + look::gap);
  static Place beside(Room all) {
    all.left(narrow);
    return all.rest();
  }

  StockList(Parent parent, const Stock& stock, Place wide, Size cell);

  void set(std::vector<std::string> ids);
  void choose(const std::string& id);  // empty: none
  std::function<void(const std::string& id)> chosen;

 protected:
  void onFrame(float dt) override;

 private:
  Place wide_, narrow_;
  std::vector<std::string> ids_;
  std::string choice_;
  bool isMoved_ = false;  // the chosen one can be out of sight
};
