// One thing that a shop sells, in all shops alike: what it is, what it costs, and why it can't be had.
#pragma once

#include "engine/Button.h"
#include "shop/ShopItem.h"
#include "ui/Countdown.h"
#include "ui/GoodTile.h"
#include "ui/ListRow.h"
#include "ui/Lock.h"
#include "ui/StruckText.h"

class CtlShopGeneralItem : public ListRow {
 public:
  static constexpr Size size{420, GoodTile::size.h + 16};
  using ListRow::ListRow;

  void bind(const ShopItem& item);
  std::string caption() const override { return item_ ? item_->pkgName : ""; }

 protected:
  void update() override;

 private:
  void buy();
  Routine protect();

  std::optional<ShopItem> item_;
  Room inside_{Place::inside({4, 4, 8, 4}), 6};
  GoodTile tile_{this, inside_.left(GoodTile::size.w)};
  Place air_ = inside_.top(0);  // above the words
  Place below_ = inside_.bottom(look::touch);
  Room price_{below_};
  Button buy_{this, {}, [this] { buy(); }, price_.right(150), look::yes};
  StruckText fullPrice_{this, price_.rest(), 20};
  Countdown left_{this, Countdown::readable, inside_.bottom(24), look::heading};
  Text desc_{this, {}, inside_.rest(), look::small};
  Lock lock_{this, below_};  // so that all else can be read
};
