// The game waits: two colours wipe each other off a ring, or a spot runs round it.
#pragma once

#include "engine/Node.h"

class AnimWait : public Node {
 public:
  using Node::Node;

  bool isSpotMove = false;
  Colour red = Colour::rgb(0xe0552f), blue = Colour::rgb(0x58a6d8);

 protected:
  void onShown() override { timer_ = 0; }
  void onFrame(float dt) override { timer_ += dt; }  // it is no play: nothing slows it down
  void draw(Canvas& canvas) override;

 private:
  float timer_ = 0;
};
