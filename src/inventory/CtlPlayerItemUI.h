// The boosts, boxes and cards that the player has: the inventory's third page.
#pragma once

#include "engine/Button.h"
#include "engine/RowList.h"
#include "ui/Countdown.h"
#include "ui/GoodTile.h"
#include "ui/ListRow.h"

class CtlPlayerItem : public ListRow {
 public:
  static constexpr Size size{420, GoodTile::size.h + 8};
  using ListRow::ListRow;

  void bind(const std::string& id);
  std::string caption() const override { return id_; }

 protected:
  void update() override;

 private:
  void activate();

  std::string id_;
  // The members below cut their places off what is left of this room, so their order of
  // declaration is the layout: tile, strip of air, button, countdown, and the words in the rest.
  Room inside_{Place::inside({4, 4, 8, 4})};
  GoodTile tile_{this, inside_.left(GoodTile::size.w)};
  Place air_ = inside_.top(0);  // above the words
  Button activate_{this, "BtnActivate"_t, [this] { activate(); }, inside_.bottom(look::touch), look::yes};
  Countdown left_{this, Countdown::readable, inside_.bottom(26), look::centred(look::heading)};
  Text desc_{this, {}, inside_.rest(), look::centred(look::small)};
};

class CtlPlayerItemUI : public Piece {
 public:
  explicit CtlPlayerItemUI(Parent parent, Place place = Place::inside()) : Piece(parent, place) {
    items_.whenEmpty.set("NoPlayerItems"_t);
  }

 protected:
  // Forgetting the ids makes the next update() leave out items whose count is 0.
  void onShown() override { shown_.reset(); }
  void update() override;

 private:
  // The ids now in the list. Without a value it differs even from an empty list, so the first
  // update() after showing fills the list.
  std::optional<std::vector<std::string>> shown_;
  RowList<CtlPlayerItem> items_{this, Place::inside(), CtlPlayerItem::size};
};
