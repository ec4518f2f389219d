// A hand that shows where to press, or from where to drag and where to.
#pragma once

#include "engine/Node.h"

class PointingHand : public Node {
 public:
  explicit PointingHand(Parent parent) : Node(parent) { upright_ = true; }  // a right hand everywhere

  void point(Point at, std::optional<Point> to = {});  // of the screen
  Point at() const { return at_; }
  const std::optional<Point>& to() const { return to_; }

 protected:
  void onShown() override { timer_ = 0; }
  void onFrame(float dt) override;
  void draw(Canvas& canvas) override;

 private:
  Point at_;
  std::optional<Point> to_;
  float timer_ = 0;
};
