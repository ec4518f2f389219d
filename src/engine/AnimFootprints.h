// Now and then somebody walks over the ground, and only his footprints are seen. They fade after a while.
#pragma once

#include "engine/World.h"

class AnimFootprints : public Thing {
 public:
  // The area through which they lead. `print` is a picture of a foot that points upwards.
  AnimFootprints(Parent parent, Size area, std::string print)
      : Thing(parent, {}, area), print_(std::move(print)) {}

  float minInterval = 5, randomInterval = 4;   // seconds between two walks
  float stepDistance = 25, footDistance = 14;  // of the ground
  Size foot{15, 22};

 protected:
  void onShown() override { nextGenerate_ = 5; }
  void onFrame(float dt) override;

 private:
  struct Foot {
    Point at;
    float turn;
  };
  struct Walk {
    std::deque<Foot> feet;
    float gap, wait;  // seconds between two feet, and until the next
  };
  Walk generate();

  const std::string print_;
  std::vector<Walk> walks_;
  float nextGenerate_ = 0;
};
