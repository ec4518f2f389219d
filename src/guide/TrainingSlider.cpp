/*
 * Ties a slider of its own to an amount picker. Each frame it covers the picker's slider and
 * writes a share of what the player can pay into the picker, though at least 1.
 */
#include "guide/TrainingSlider.h"

#include "army/Training.h"
#include "battle/AttackMode.h"
#include "core/Goods.h"

// What he can pay, and still look for an opponent.
Value TrainingSlider::most() const {
  Cost search = attack::normal.searchPrice(i), one = trainPrice(i, kCityArmy, "heavyInfantry");
  Value most = std::numeric_limits<Value>::max();
  for (const Lot& lot : one.lots()) {
    Value held = i.goods.held(*lot.good);
    for (const Lot& kept : search.lots())
      if (kept.good == lot.good) held -= kept.amount;
    // The scarcest good decides. With 500 held, 100 kept for the search and 40 a unit, 10 can be
    // paid.
    if (lot.amount > 0) most = std::min(most, held / lot.amount);
  }
  return std::max<Value>(1, most);
}

Value TrainingSlider::amountAt(float value, Value most) {
  // A most of 50 gives 25 at the middle, and 5 at the very start, where kLeast stands in.
  return std::max<Value>(1, roundEven(std::max(value, kLeast) * static_cast<float>(most)));
}

void TrainingSlider::follow(AmountPicker& picker) {
  place(parent()->toLocal(picker.slider().rect()));
  picker.setAmount(amountAt(slider_.value(), most()));
}

Point TrainingSlider::at(float value) const {
  constexpr float kKnob = 13;
  Size size = box().size();
  return toScreen({kKnob + value * (size.w - 2 * kKnob), size.h / 2});
}

void TrainingSlider::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.box({0, 0, size.w, size.h}, look::chosen, look::round);
}
