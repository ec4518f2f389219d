// Lies over the slider of a training panel, and orders no more than the player can pay.
#pragma once

#include "engine/Slider.h"
#include "ui/AmountPicker.h"
#include "ui/Piece.h"

class TrainingSlider : public Piece {
 public:
  explicit TrainingSlider(Parent parent) : Piece(parent) { startHidden(); }

  void follow(AmountPicker& picker);  // each frame
  bool isAtEnd() const { return slider_.value() >= kEnd; }
  void set(float value) { slider_.set(value); }
  static Value amountAt(float value, Value most);

  // From where to drag it, and where to; on the screen.
  Point knob() const { return at(slider_.value()); }
  Point end() const { return at(1); }

  bool solid() const override { return true; }

 protected:
  void onShown() override { slider_.set(0); }
  void draw(Canvas& canvas) override;

 private:
  static constexpr float kEnd = 0.95f, kLeast = 0.1f;

  Value most() const;
  Point at(float value) const;

  Slider slider_{this, {}, Place::inside()};
};
