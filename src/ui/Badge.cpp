/*
 * Asks isLit_ each frame and draws a dot that pops up when it lights.
 */
#include "ui/Badge.h"

#include "engine/Look.h"

void Badge::onFrame(float dt) {
  bool lit = isLit_ && isLit_();
  age_ = lit && lit_ ? age_ + dt : 0;
  lit_ = lit;
}

void Badge::draw(Canvas& canvas) {
  if (!lit_) return;
  // Within 0.2 seconds the radius swells to nearly 10, then settles at 9.
  float grows = std::min(1.f, age_ * 5), radius = 9 * (grows + 0.5f * std::sin(grows * 3.14f));
  Point corner{box().w - 7, 7};
  canvas.disc(corner + Point{0, 1}, radius + 2, Colour{0, 0, 0, 0.3f});
  canvas.disc(corner, radius + 2, colours::white);
  canvas.disc(corner, radius, look::badge);
}
