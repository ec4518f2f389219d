// Lets the colour of what it lies on beat, and gives it back unchanged.
#pragma once

#include "engine/Platform.h"

class AnimColorSin : public Node {
 public:
  // The parts of the colour that beat.
  struct Parts {
    bool r = true, g = true, b = true, a = false;
  };
  AnimColorSin(Parent parent, Parts parts) : Node(parent), parts_(parts) {}

  bool allowAnim = false;

 protected:
  void onFrame(float dt) override {
    Colour& tint = parent()->pose.tint;
    if (allowAnim != std::exchange(isBeating_, allowAnim)) {
      if (!allowAnim) tint = start_;
      start_ = tint;
      phase_ = 0;
    }
    if (!allowAnim) return;
    phase_ += 3 * dt * platform().clock.scale;
    auto beat = [this](bool beats, float start, float middle) {
      float from = std::asin(std::clamp(start * 2 - 1, -1.f, 1.f));
      return beats ? std::min(1.f, std::sin(from + phase_) / 2 + middle) : start;
    };
    tint = {beat(parts_.r, start_.r, 0.6f), beat(parts_.g, start_.g, 0.6f), beat(parts_.b, start_.b, 0.6f),
            beat(parts_.a, start_.a, 0.5f)};
  }

 private:
  const Parts parts_;
  bool isBeating_ = false;
  Colour start_;
  float phase_ = 0;
};
