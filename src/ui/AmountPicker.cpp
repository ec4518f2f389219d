/*
 * Keeps one amount in step between a slider and a number field. A drag goes through upTo() to
 * take(), which stores the amount and writes the field. Typing goes through count(), which caps
 * the amount and moves the slider but leaves the typed text alone. setAmount() runs count() and
 * then take(), so both controls follow.
 */
#include "ui/AmountPicker.h"

#include <charconv>

namespace {
constexpr float kField = 92;
constexpr size_t kDigits = 9;
}  // namespace

AmountPicker::AmountPicker(Parent parent, Place place, Rounding rounding)
    : Node(parent, place), rounding_(rounding) {
  slider_.changed = [this](float part) {
    take(upTo(part));
    if (changed) changed(amount_);
  };
  field_.digitsOnly = true;
  field_.margin = 6;  // what stands above it keeps off
  field_.limit = kDigits;
  field_.placeholder = "0";
  // Each digit counts. Who types sees what he types, and in the end how many there are.
  field_.changed = [this](const std::string& typed) {
    const Value before = amount_;
    Value number = 0;
    // Empty text leaves the number at 0.
    std::from_chars(typed.data(), typed.data() + typed.size(), number);
    // "007" becomes "7", and a lone "0" is emptied so that the placeholder shows.
    if (typed.starts_with('0')) field_.set(number > 0 ? std::to_string(number) : "");
    count(number);
    if (amount_ != before && changed) changed(amount_);
  };
  // With room for 50, a typed 80 stays in sight until here, then turns into 50.
  field_.finished = [this](const std::string&) { take(amount_); };
  take(0);
}

void AmountPicker::setRoom(Value room, Value one) {
  room_ = std::max<Value>(0, room);
  one_ = std::max<Value>(0, one);
  if (!goesBeyond && amount_ > upTo(1)) setAmount(amount_);
}

void AmountPicker::setInteractable(bool interactable) {
  slider_.setInteractable(interactable);
  field_.setInteractable(interactable);
}

void AmountPicker::move(float part) {
  slider_.set(part);
  take(upTo(slider_.value()));
}

void AmountPicker::setAmount(Value amount) {
  count(amount);
  take(amount_);
}

void AmountPicker::count(Value amount) {
  amount = std::max<Value>(0, amount);
  amount_ = goesBeyond ? amount : std::min(amount, upTo(1));
  // The slider shows the share of the room that is taken: 3 at 20 each in a room of 100 put it at
  // 0.6.
  slider_.set(safeDivide(static_cast<float>(safeMultiply(amount_, one_)), static_cast<float>(room_)));
}

Value AmountPicker::upTo(float part) const {
  if (one_ == 0) return 0;
  // At the far end room_ is taken as it is, because a float can't hold large whole numbers
  // exactly. In a room of 100 at 30 each, half the slider gives 50 / 30 = 1.
  if (rounding_ == fitting) return (part < 1 ? roundEven(static_cast<float>(room_) * part) : room_) / one_;
  double most = static_cast<double>(room_) / static_cast<double>(one_);  // exact also for a great treasure
  // The same half of 3.33 is 1.67: 2 for nearest, 1 for down.
  return rounding_ == nearest ? roundEven(most * part) : floorWhole(most * part);
}

void AmountPicker::take(Value amount) {
  amount_ = amount;
  field_.set(amount > 0 ? std::to_string(amount) : "");
}

void AmountPicker::arrange() {
  Size size = boxNow().size();
  giveBox(slider_, {0, 0, size.w - kField - look::gap, size.h});
  giveBox(field_, {size.w - kField, 0, kField, size.h});
}
