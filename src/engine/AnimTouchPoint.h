// A ring that grows and fades, again and again: here it is.
#pragma once

#include "engine/Platform.h"

class AnimTouchPoint : public Node {
 public:
  using Node::Node;

  float initSize = 0.5f, maxSize = 3;  // of its place
  float period = 1.5f;                 // seconds
  Colour colour;

 protected:
  void onShown() override { timer_ = 0; }
  void onFrame(float dt) override { timer_ = std::fmod(timer_ + dt * platform().clock.scale, period); }
  void draw(Canvas& canvas) override {
    Size size = box().size();
    float part = timer_ / period, grown = initSize + (maxSize - initSize) * part;
    Box ring{size.w * (1 - grown) / 2, size.h * (1 - grown) / 2, size.w * grown, size.h * grown};
    canvas.frame(ring, colour.faded(1 - part), 3, std::min(ring.w, ring.h) / 2);
  }

 private:
  float timer_ = 0;
};
