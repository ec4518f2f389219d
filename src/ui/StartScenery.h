// The evening behind the start screens: the land, and the palisade that gave the game its name.
#pragma once

#include "engine/Node.h"

class StartScenery : public Node {
 public:
  explicit StartScenery(Parent parent) : Node(parent) {}

 protected:
  void draw(Canvas& canvas) override;
};
