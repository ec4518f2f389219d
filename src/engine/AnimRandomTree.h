// Some trees, each time somewhere else. They stand behind everything, and in nobody's way.
#pragma once

#include "engine/World.h"

class AnimRandomTree : public Thing {
 public:
  // Around the middle of the ground.
  AnimRandomTree(Parent parent, Size ground, std::vector<std::string> pictures);

  int minTreeCount = 4, maxTreeCount = 8;
  float tall = 90;  // of the ground
  // Elsewhere stands no tree, and whoever builds on its place fells it.
  std::function<bool(Point at)> isFree = [](Point) { return true; };
  void initTrees();

 protected:
  void onShown() override {
    if (children().empty()) initTrees();
  }
  void onFrame(float dt) override;

 private:
  float sinceLook_ = 0;
  const std::vector<std::string> pictures_;
};
