// The king's chests: those that wait, what would bring more of them, and what opens more slots.
#pragma once

#include "engine/RowList.h"
#include "king/KingRules.h"
#include "ui/Countdown.h"
#include "ui/Lock.h"
#include "ui/Panel.h"
#include "ui/Plate.h"
#include "ui/Shaking.h"

class CtlShopUI;

class CtlKingChestSlot : public Piece {
 public:
  static constexpr Size size{210, 184};
  explicit CtlKingChestSlot(Parent parent) : Piece(parent, {0, 0, size.w, size.h}) {}

  // The position in the list, not a particular chest: when a chest is removed, the ones behind it
  // move up and this slot shows the next.
  void bind(int index) { index_ = index; }
  std::string caption() const override { return std::to_string(index_); }

 protected:
  void update() override;
  void draw(Canvas& canvas) override;

 private:
  void updateChest();
  void press();

  int index_ = 0;
  Room inside_{Place::inside({8, 8, 8, 8}), 4};
  Button act_{this, {}, [this] { press(); }, inside_.bottom(look::touch), look::yes};
  // Shared by left_ and time_. updateChest() shows the first only while preparing and the second
  // only when neither preparing nor ready, so they don't overlap.
  Place when_ = inside_.bottom(24);
  Countdown left_{this, Countdown::clock, when_, look::centred(look::heading)};
  Text time_{this, {}, when_, look::centred(look::in(look::ink, look::small))};  // that it will take
  Image chest_{this, {}, inside_.rest().middle({88, 88})};
  Shaking shaking_{&chest_, [this] { return i.king.chests.isReady(index_); }};
  Text vip_{this, "VIP", {12, 8, 60, 24}, look::in(look::danger, look::heading)};
  Plate cover_{this, inside_.rest().middle({130, 32})};  // while it waits for another one
  // Sits in cover_, which is the part that updateChest() shows or hides.
  Countdown wait_{&cover_, Countdown::clock, Place::inside({4, 0, 4, 0}), look::centred(look::onDark)};
  Text way_{this, {}, Place::inside({12, 8, 12, 8}), look::centred(look::small)};  // to a chest for this slot
  Lock lock_{this};
};

class CtlKingChestUI : public Panel {
 public:
  explicit CtlKingChestUI(UIEngine& u);

 protected:
  void update() override;

 private:
  // Takes its strip from the page before the list gets the rest.
  Button shop_{this, "BtnShop"_t, [this] { u.open<CtlShopUI>(); }, page.bottom({240, look::touch})};
  RowList<CtlKingChestSlot> slots_{this, page.rest(), CtlKingChestSlot::size};
};
