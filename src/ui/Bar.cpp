/*
 * Draws a groove and, cut off at the ratio, its filling.
 */
#include "ui/Bar.h"

void Bar::draw(Canvas& canvas) {
  Size size = box().size();
  float round = std::min(size.h / 2, 8.f), edge = size.h > 12 ? 2 : 0;
  canvas.box({0, 0, size.w, size.h}, ground, round);
  if (ratio_ <= 0) return;
  Box full{edge, edge, size.w - 2 * edge, size.h - 2 * edge};
  // The cut moves, not the shape: the left end keeps its rounding when little is full.
  canvas.clip({full.x, full.y, full.w * ratio_, full.h});
  canvas.shade(full, fill.towards(colours::white, 0.2f), fill, round - edge);
  canvas.unclip();
}
