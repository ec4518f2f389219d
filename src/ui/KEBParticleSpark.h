// Sparks that fly where the player presses, while he may.
#pragma once

#include "engine/Node.h"

class KEBParticleSpark : public Node {
 public:
  explicit KEBParticleSpark(Parent parent, Place place = {}) : Node(parent, place) {}

  bool allowClick = false;
  std::function<void()> pressed;

  bool solid() const override { return allowClick; }
  void onPress(Touch& touch) override;
  void burst(Point at);

 protected:
  void onShown() override { allowClick = false; }

 private:
  class Spark;
};
