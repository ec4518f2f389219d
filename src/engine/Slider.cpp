/*
 * Turns a finger's place into a value from 0 to 1 and draws that value as a bar with a knob.
 * follow() and draw() use the same track, kKnob short of either end, so the knob's centre comes to
 * lie under the finger.
 */
#include "engine/Slider.h"

#include "engine/Pointer.h"

namespace {
constexpr float kKnob = 13;
}

void Slider::set(float value) {
  if (!std::isnan(value)) value_ = std::clamp(value, 0.f, 1.f);
}

void Slider::follow(const Touch& touch) {
  // A box 226 wide leaves 200, so a finger at 113 gives 0.5.
  float room = box().w - 2 * kKnob;
  if (!interactable_ || room <= 0) return;
  float before = value_;
  set((toLocal(touch.at).x - kKnob) / room);
  if (value_ != before && changed) changed(value_);
}

void Slider::draw(Canvas& canvas) {
  Size size = box().size();
  float y = size.h / 2, x = kKnob + value_ * (size.w - 2 * kKnob);
  canvas.box({kKnob / 2, y - 5, size.w - kKnob, 10}, look::edge, 5);
  canvas.shade({kKnob / 2, y - 5, x - kKnob / 2, 10}, look::accent, look::accent * Colour{0.85f, 0.8f, 0.8f},
               5);
  canvas.disc({x, y + 2}, kKnob, Colour{0, 0, 0, 0.2f});
  canvas.disc({x, y}, kKnob, look::plain);
  canvas.disc({x, y}, kKnob - 3, interactable_ ? look::accent : look::unusable);
}
