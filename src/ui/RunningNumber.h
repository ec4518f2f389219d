// What a counter shows of a number that has grown: it runs there, so that the player sees it. A press skips that, and
// what is spent is gone at once. What he has won he sees first, and it runs when he has.
//
//   amount_.set(getNumberText(number_.follow(i.goods.held(good), u), i.lng));
#pragma once

#include "datatree/Value.h"
#include "engine/Platform.h"
#include "ui/UIEngine.h"

class RunningNumber {
 public:
  Value follow(Value held, const UIEngine& u) {
    constexpr double kRuns = 0.7;  // seconds
    const double now = u.platform().clock.seconds();
    const bool isSkipped = u.platform().pointer.pressed && !u.isRewarding();
    if (held < shown_ || isSkipped) from_ = to_ = shown_ = held;
    if (u.isRewarding()) return shown_;
    if (held != to_) {
      from_ = shown_;
      to_ = held;
      since_ = now;
    }
    const double left = 1 - std::clamp((now - since_) / kRuns, 0.0, 1.0);
    shown_ = to_ - static_cast<Value>(static_cast<double>(to_ - from_) * left * left);
    return shown_;
  }

 private:
  Value from_ = 0, to_ = 0, shown_ = std::numeric_limits<Value>::max();  // nothing runs at first
  double since_ = 0;
};
