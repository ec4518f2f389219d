/*
 * Draws a ring from the time since it was shown: either a plain ring with a spot on it, or two
 * arcs that share a moving border and together close the ring.
 */
#include "engine/AnimWait.h"

void AnimWait::draw(Canvas& canvas) {
  Size size = box().size();
  float thick = std::min(size.w, size.h) * 0.1f, radius = (std::min(size.w, size.h) - thick) / 2;
  Point middle{size.w / 2, size.h / 2};
  if (isSpotMove) {
    constexpr float kTurn = 300;  // degrees a second
    float angle = std::fmod(timer_ * kTurn, 360.f) * 0.0174533f;
    canvas.arc(middle, radius, 0, 360, blue, thick);
    canvas.disc(middle + Point{std::sin(angle), -std::cos(angle)} * radius, thick, red);
    return;
  }
  constexpr float kSpeed = 0.78f, kWipe = 1.5707963f;
  float wipes = kSpeed * timer_ / kWipe, part = std::fmod(wipes, 1.f) * kWipe;
  bool isRed = std::fmod(wipes, 2.f) < 1;
  // The sine slows towards full and the other curve starts slowly, so the border doesn't jerk
  // between wipes.
  float fill = 360 * (isRed ? std::sin(part) : 1 - std::cos(part));
  canvas.arc(middle, radius, 0, fill, isRed ? red : blue, thick);
  canvas.arc(middle, radius, fill, 360, isRed ? blue : red, thick);
}
