// Lies over what can't be used yet and says what opens it.
//
//   Lock lock_{this};  // over all of the row or tile
//   lock_.opensAt("VIP", 4);
//   lock_.costs(200, [this] { buySlot(); });
//   lock_.open();
#pragma once

#include "core/Slots.h"
#include "engine/Button.h"
#include "ui/Piece.h"

class Lock : public Piece {
 public:
  explicit Lock(Parent parent, Place place = Place::inside());

  void says(std::string words);
  void opensAt(const std::string& what, Value level);  // "Palace Lv. 7"
  void opensAt(const SlotLevel& level);
  void costs(Value gems, Button::Action buy);
  void open() { hide(); }

  bool solid() const override { return true; }

  float foot = 0;     // of a tile, where its name stands: the lock leaves it free
  bool veils = true;  // what is below it; not where it only takes the place of a button

 protected:
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  bool isRow() const;

  Image picture_{this, "lock"};
  Text words_{this, {}, {}, look::centred(look::in(look::inkOnDark, look::heading))};
  Box plate_;  // below what it says, which can be read over words and pictures
  Button buy_{this, {}, {}, {}, look::yes};
};
