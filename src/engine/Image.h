// A picture by name.
#pragma once

#include "engine/Node.h"

class Image : public Node {
 public:
  explicit Image(Parent parent, std::string_view name = {}, Place place = {})
      : Node(parent, place), name_(name) {}

  void set(std::string_view name);
  const std::string& name() const { return name_; }
  void setFill(float amount);  // clamped to 0..1, not-a-number is 0

  Colour tint;  // multiplies the picture; alpha 0: unseen
  Fill::Way way = Fill::across;
  bool pointsOn = false;  // to the right, where reading goes on; from the right it does so to the left

  Size wish(float width) const override;

 protected:
  void draw(Canvas& canvas) override;

 private:
  std::string name_;
  float amount_ = 1;
};
