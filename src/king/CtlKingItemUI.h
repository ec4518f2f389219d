// The sceptres and materials of the king. Beside the one that was pressed, it can be exchanged for other qualities.
#pragma once

#include "king/CtlKingItemExchangeUI.h"
#include "ui/ChoiceList.h"
#include "ui/GoodTile.h"

// Known by its good and what it is of it: "policyItem woodBlue".
class CtlKingItem : public Choice {
 public:
  static constexpr Size size{GoodTile::size.w + 4, GoodTile::size.h + 4};
  explicit CtlKingItem(Parent parent) : Choice(parent, size), i_(above<UIEngine>().i) {}

 protected:
  void update() override;

 private:
  DataEngine& i_;
  Lot shown_;
  GoodTile tile_{this, Place::inside({4, 4, 4, 4})};
};

class CtlKingItemUI : public Piece {
 public:
  explicit CtlKingItemUI(Parent parent);

 protected:
  void onShown() override { items_.choose(""); }
  void update() override;

 private:
  static constexpr float kNarrow = 2 * CtlKingItem::size.w + look::gap;

  ChoiceList<CtlKingItem> items_{this, Place::inside(), kNarrow, CtlKingItem::size};
  CtlKingItemExchangeUI exchange_{this, besideList({}, kNarrow), [this] { items_.choose(""); }};
};
