// Takes every press below it.
#pragma once

#include "engine/Node.h"

// Fills its whole box with one colour and counts as solid; the default, black at half strength,
// leaves what lies beneath visible but dimmed.
class Cover : public Node {
 public:
  explicit Cover(Parent parent, Colour colour = {0, 0, 0, 0.5f}, Place place = {})
      : Node(parent, place), colour(colour) {}

  Colour colour;

  bool solid() const override { return true; }

 protected:
  void draw(Canvas& canvas) override {
    Size size = box().size();
    canvas.box({0, 0, size.w, size.h}, colour);
  }
};
