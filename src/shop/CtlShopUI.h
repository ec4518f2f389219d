// The shops, a page for each.
#pragma once

#include "engine/RowList.h"
#include "shop/BoostsPage.h"
#include "shop/CtlShopGeneralItem.h"
#include "ui/ClosedCover.h"
#include "ui/IconAmount.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

class ShopPage : public Piece {
 public:
  // What is paid with coins shows how many there are; other goods are counted on the main screen.
  ShopPage(Parent parent, std::vector<const ShopKind*> kinds, const Good* coins = nullptr);

 protected:
  void update() override;

 private:
  void fill();  // anew if something has come or gone

  const std::vector<const ShopKind*> kinds_;
  const Good* const coins_;
  std::optional<std::vector<std::string>> shown_;
  Room room_;
  IconAmount held_{this, {}, {}, look::heading};
  Text source_{this, {}, {}, look::small};  // where these come from
  RowList<CtlShopGeneralItem> items_{this, {}, CtlShopGeneralItem::size};
  Every moment_{this, 0.3, [this] { fill(); }};
};

// After each shield there is none for some time.
class ShieldPage : public ShopPage {
 public:
  explicit ShieldPage(Parent parent) : ShopPage(parent, {&shop::shield}) {}

 protected:
  void update() override;

 private:
  ClosedCover cover_{this};
};

class CtlShopUI : public Panel {
 public:
  explicit CtlShopUI(UIEngine& u);

 private:
  TabView tabs_{this, page.rest()};
  ShopPage resources_{tabs_.page("Resources"_t), {&shop::resource}};
  ShieldPage shield_{tabs_.page("Shield"_t)};
  ShopPage arena_{tabs_.page("Arena"_t), {&shop::arena}, &good::arenaCoin};
  ShopPage item_{tabs_.page("Items"_t), {&shop::playerItemV2, &shop::playerItem, &shop::item}};
  ShopPage brotherhood_{tabs_.page("Brotherhood"_t), {&shop::brotherhood}, &good::broCoin};
  BoostsPage boosts_{tabs_.page("BuffTab"_t)};
};
