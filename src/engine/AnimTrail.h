// A light that runs round what it lies on, clockwise, and leaves a trail: press here.
#pragma once

#include "engine/Platform.h"

class AnimTrail : public Node {
 public:
  using Node::Node;

  float totalTime = 3;    // seconds for one round
  float shrinkRatio = 1;  // of the way round; 1: along the edges
  Colour colour = Colour::rgb(0xffe27a);

 protected:
  void onShown() override { timer_ = 0; }
  void onFrame(float dt) override { timer_ += dt * platform().clock.scale; }
  void draw(Canvas& canvas) override;

 private:
  float timer_ = 0;
};
