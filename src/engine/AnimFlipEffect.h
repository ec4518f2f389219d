// Turns a card over: the two faces lie on the node that it turns.
#pragma once

#include "engine/Platform.h"

class AnimFlipEffect : public Node {
 public:
  AnimFlipEffect(Parent card, Node& front, Node& back) : Node(card), front_(front), back_(back) {
    back_.hide();
  }

  void flipToBack() { wanted_ = &back_; }
  void flipToFront() { wanted_ = &front_; }

 protected:
  void onFrame(float dt) override {
    constexpr float kSpeed = 3;  // of its width in a second
    float step = kSpeed * dt * platform().clock.scale;
    float& wide = parent()->pose.wide;
    wide = std::clamp(wanted_->on() ? wide + step : wide - step, 0.f, 1.f);
    if (wide > 0) return;
    front_.show(wanted_ == &front_);
    back_.show(wanted_ == &back_);
  }

 private:
  Node &front_, &back_, *wanted_ = &front_;
};
