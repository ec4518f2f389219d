// What can be done with the scroll that the player has chosen, beside the list: a tab for each.
#pragma once

#include "engine/ScrollView.h"
#include "inventory/LevelPicker.h"
#include "ui/AmountPicker.h"
#include "ui/IconAmount.h"
#include "ui/Landmark.h"
#include "ui/Requirement.h"
#include "ui/TabView.h"
#include "ui/WorkLeft.h"

class InventoryPane : public Piece {
 public:
  InventoryPane(Parent parent, Stock& stock, const std::string& chosen, Place place = Place::inside())
      : Piece(parent, place), stock(stock), id(chosen) {}

 protected:
  Stock& stock;
  const std::string& id;

  Room inside;
  Place act = inside.bottom(look::touch);
};

// What a scroll gives to its units, a line for each attribute, and beside them how long that takes.
class ScrollGain : public Node {
  static constexpr float kTime = 140, kLine = 30;

 public:
  using Node::Node;

  Text bonus{this, {}, Place::inside({.right = kTime + look::gap}), look::heading};
  IconAmount time{this, "Hourglass", Room(Room().right(kTime)).top(kLine), look::small};

  Size wish(float width) const override {
    return {width, std::max(kLine, bonus.wish(width - (kTime + look::gap) * widening()).h)};
  }
};

// Strengthens the units of the scroll: what that takes, and how long.
class CtlInventoryActivate : public InventoryPane {
 public:
  using InventoryPane::InventoryPane;

 protected:
  void update() override;

 private:
  std::string bonus() const;
  void activate();
  void buy();
  void finish();

  Button activate_{this, "BtnActivate"_t, [this] { activate(); }, act, look::yes};
  Button buy_{this, "BtnBuy"_t, [this] { buy(); }, act.column(1, 2)};
  WorkLeft left_{this, act, [this] { finish(); }};
  Text maxed_{this, "MaxedLv"_t, inside.rest(), look::centred(look::body)};
  ScrollView facts_{this, inside.rest()};
  ScrollGain gain_{&facts_.content};
  Text desc_{&facts_.content, {}, {}, look::small};  // if the server has one
  CostView cost_{&facts_.content, Stack::down, {}, 34};
  Landmark needs_{&cost_, "ScrollNeeds"}, way_{&activate_, "BtnActivate"}, shop_{&buy_, "BtnBuy"},
      running_{&gain_.bonus, "ScrollBonus"};
};

// Makes three copies into one of the next level. Only one upgrade runs at a time; from any other scroll a button leads
// to it.
class CtlInventoryUpgrade : public InventoryPane {
 public:
  using InventoryPane::InventoryPane;

  std::function<void(const std::string& scroll)> wanted;  // that one shall be chosen

 protected:
  void update() override;

 private:
  std::string notice() const;
  void upgrade();
  void finish();
  void checkUpgrading();

  Button upgrade_{this, "BtnUpgrade"_t, [this] { upgrade(); }, act, look::yes};
  Button check_{this, "Check"_t, [this] { checkUpgrading(); }, act};
  WorkLeft left_{this, act, [this] { finish(); }};
  LevelPicker level_{this, inside.top(look::touch), stock};
  Text notice_{this, [this] { return notice(); }, inside.top(92), look::small};
  Room facts_ = inside.top(30);
  IconAmount time_{this, "Hourglass", facts_.left(140)};
  Text chance_{this, {}, facts_.rest()};
  CostView cost_{this, Stack::down, inside.rest(), 34};
};

// Makes a compound scroll of two others.
class CtlInventoryCraft : public InventoryPane {
 public:
  using InventoryPane::InventoryPane;

 protected:
  void update() override;

 private:
  void craft();

  Button craft_{this, "BtnCraft"_t, [this] { craft(); }, act, look::yes};
  Text notice_{this, "CraftNotice"_t, inside.top(80), look::small};
  CostView cost_{this, Stack::down, inside.rest(), 34};
};

// Sells scrolls of one level, or items.
class CtlInventorySell : public InventoryPane {
 public:
  using InventoryPane::InventoryPane;

 protected:
  void update() override;

 private:
  void sell();
  int level() const { return level_.on() ? level_.level() : 1; }

  Button sell_{this, "BtnSell"_t, [this] { sell(); }, act, look::yes};
  Stack lines_{this, Stack::down, inside.rest()};
  Text hint_{lines_, "ItemHint"_t, {}, look::small};
  LevelPicker level_{lines_, {0, 0, 0, look::touch}, stock};
  AmountPicker count_{lines_, {}, AmountPicker::down};
  IconAmount price_{lines_, "icon_money", {0, 0, 0, 36}, look::heading};
};

// All of that, for a scroll.
class CtlInventoryOperate : public Piece {
 public:
  CtlInventoryOperate(Parent parent, Stock& stock, Place place);

  void choose(const std::string& scroll);
  const std::string& chosen() const { return id_; }
  std::function<void(const std::string& scroll)> wanted;  // another one shall be chosen

 private:
  std::string id_;
  TabView tabs_{this, Place::inside()};
};
