// How many of something: a slider over the room that there is for it, and a field for the number.
//
//   AmountPicker count_{this, {16, 80, 380, look::touch}};
//   count_.setRoom(free, population);  // and what one of them takes; as often as wanted
//   cost.add({good::money, count_.amount() * price});
//
// Code can move it as well, and the amount follows.
#pragma once

#include "datatree/Value.h"
#include "engine/InputField.h"
#include "engine/Slider.h"

class AmountPicker : public Node {
 public:
  // What a place of the slider means that lies between two amounts.
  enum Rounding {
    fitting,  // the room up to there is rounded, and filled with as many as fit into it
    nearest,
    down,
  };
  explicit AmountPicker(Parent parent, Place place = {}, Rounding rounding = fitting);

  void setRoom(Value room, Value one = 1);  // an amount that no longer fits gets smaller
  Value amount() const { return amount_; }
  float part() const { return slider_.value(); }
  const Slider& slider() const { return slider_; }

  void move(float part);         // the slider, 0..1
  void setAmount(Value amount);  // the field

  void setInteractable(bool interactable);
  bool interactable() const override { return slider_.interactable(); }

  bool goesBeyond = false;                    // what is typed can be more than there is room for
  std::function<void(Value amount)> changed;  // by hand

  Size wish(float) const override { return {0, look::touch}; }

 protected:
  void arrange() override;

 private:
  Value upTo(float part) const;
  void count(Value amount);  // as many of them as there is room for
  void take(Value amount);

  const Rounding rounding_;
  Value room_ = 0, one_ = 1, amount_ = 0;
  Slider slider_{this};
  InputField field_{this};
};
