// The pages of a panel that shows a stock: its scrolls, by the types of units that they strengthen, and its items.
#pragma once

#include "inventory/CtlInventoryOperate.h"
#include "inventory/StockList.h"
#include "ui/Landmark.h"

// Chooses a type of units. One that is still locked is "?".
class CtlInventoryCategory : public Button {
 public:
  CtlInventoryCategory(Parent parent, Place place, const Stock& stock, std::string_view type, Action act);

  const std::string_view type;
  bool chosen = false;
  std::string caption() const override { return name_.caption(); }

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  const Stock& stock_;
  Room inside_{Place::inside({4, 4, 4, 4}), 4};
  Image picture_{this, {}, inside_.left({42, 42})};
  StarRow stars_{this, inside_.bottom(20)};
  Text name_{this, {}, inside_.rest(), {.size = 17, .colour = look::ink}};
  Landmark way_{this, "Scrolls " + std::string(type)};
};

class ScrollPage : public Piece {
 public:
  ScrollPage(Parent parent, Stock& stock);

 protected:
  void onShown() override;
  void update() override;

 private:
  void choose(std::string_view type);

  Stock& stock_;
  std::string_view type_;
  Room inside_, types_ = inside_.left(186);
  std::vector<CtlInventoryCategory*> categories_;
  CtlInventoryOperate operate_{this, stock_, StockList::beside(inside_)};
  // What all scrolls of the type have brought, and below it how far its unit of today has come.
  Room power_ = inside_.top(stock_.isOwn() ? 56 : 0), powers_ = power_.left(StockList::narrow);
  Bar bar_{this, powers_.bottom(26)};
  Text ofType_{this, {}, powers_.rest(), look::small};
  Text notice_{this, "UnitStarHelp2"_t, power_.rest(), look::small};
  StockList scrolls_{this, stock_, inside_.rest(), CtlInventoryItem::size};
};

class ItemPage : public Piece {
 public:
  ItemPage(Parent parent, Stock& stock);

 protected:
  void onShown() override { items_.choose(""); }
  void update() override;

 private:
  Stock& stock_;
  std::string item_;
  StockList items_{this, stock_, Place::inside(), CtlInventoryItem::plain};
  CtlInventorySell sell_{this, stock_, item_, StockList::beside({})};
};
