// A value from 0 to 1 that a finger moves. Setting it from code never calls `changed`.
#pragma once

#include "engine/Look.h"
#include "engine/Node.h"

class Slider : public Node {
 public:
  explicit Slider(Parent parent, std::function<void(float)> changed_ = {}, Place place = {})
      : Node(parent, place), changed(std::move(changed_)) {}

  float value() const { return value_; }
  void set(float value);  // clamped; not-a-number is refused
  // Stops only fingers; set() still moves the value.
  void setInteractable(bool interactable) { interactable_ = interactable; }
  bool interactable() const override { return interactable_; }

  std::function<void(float)> changed;

  bool solid() const override { return true; }
  // An exact diagonal goes to the slider: a view that scrolls downwards asks for strictly more up
  // and down than sideways, so no drag suits both.
  bool wantsDrag(Point way) const override { return interactable_ && std::abs(way.x) >= std::abs(way.y); }
  Size wish(float) const override { return {0, look::touch}; }
  // A press already moves the value, without waiting for a drag.
  void onPress(Touch& touch) override { follow(touch); }
  void onDrag(Touch& touch) override { follow(touch); }

 protected:
  void draw(Canvas& canvas) override;

 private:
  void follow(const Touch& touch);

  float value_ = 0;
  bool interactable_ = true;
};
