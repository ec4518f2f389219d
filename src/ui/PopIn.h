// Lets what it lies on grow into view when it is shown.
#pragma once

#include "engine/Node.h"

class PopIn : public Node {
 public:
  using Node::Node;

 protected:
  void onShown() override { grow(0); }
  void onFrame(float dt) override {
    if (grown_ < 1) grow(grown_ + dt / 0.13f);
  }

 private:
  void grow(float part) {
    grown_ = std::min(part, 1.f);
    float left = (1 - grown_) * (1 - grown_);
    parent()->pose.scale = 1 - 0.08f * left;
    parent()->pose.tint.a = 1 - left;
  }

  float grown_ = 1;
};
