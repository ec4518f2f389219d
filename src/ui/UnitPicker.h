// A kind of soldiers, and how many of them: to train, to send, to lend. What one costs, or what it is worth,
// stands above the number.
//
//   row.set({.type = type, .phase = phase, .own = own, .star = star});
//   row.setPrice({{good::money, price}, {good::timeSand, time}, {good::population, population}});
//   row.picker.setRoom(free, population);
#pragma once

#include "core/Cost.h"
#include "engine/Stack.h"
#include "ui/AmountPicker.h"
#include "ui/UnitCard.h"

class UnitPicker : public UnitCard {
 public:
  static constexpr Size size{430, 106};  // six of them fit into a panel
  explicit UnitPicker(Parent parent, Place place = {{}, {}, size.w, size.h},
                      AmountPicker::Rounding rounding = AmountPicker::fitting);

  // Nobody picks what there isn't yet, or while he may not.
  void set(const Shown& shown, bool mayPick = true);
  void setPrice(const Cost& cost);  // of one

  AmountPicker picker;

 protected:
  void arrange() override;

 private:
  bool isLocked_ = false;
  Stack prices_{this, Stack::across, {}, 10};
  std::vector<IconAmount*> lines_;
};
