// Lets what it lies on shake, again and again, while something waits in it: a chest that can be opened.
//
//   Shaking shaking_{&chest_, [this] { return i.badges.isChestReadyToOpen; }};
#pragma once

#include "engine/Node.h"

class Shaking : public Node {
 public:
  Shaking(Parent parent, std::function<bool()> isFull) : Node(parent), isFull_(std::move(isFull)) {}

 protected:
  void onHidden() override { parent()->pose.turn = 0; }
  void onFrame(float dt) override {
    constexpr float kShake = 0.6f, kEvery = 1.8f, kDegrees = 7;
    time_ = isFull_() ? std::fmod(time_ + dt, kEvery) : 0;
    float left = std::max(0.f, 1 - time_ / kShake);
    parent()->pose.turn = kDegrees * left * std::sin(time_ / kShake * 25);
  }

 private:
  std::function<bool()> isFull_;
  float time_ = 0;
};
