/*
 * Draws a count as a row of stars on a common lower edge, large ones first, then small, then the
 * missing ones.
 */
#include "ui/StarRow.h"

#include "engine/Canvas.h"

void StarRow::draw(Canvas& canvas) {
  constexpr Value kLarge = 5, kMostLarge = 20;
  float small = box().h * 0.8f, x = 0;
  auto star = [&](float size, bool isThere) {
    if (!isThere) canvas.begin({x, box().h - size, size, size}, {.tint = {1, 1, 1, 0.45f}}, true);
    canvas.picture("star", isThere ? Box{x, box().h - size, size, size} : Box{0, 0, size, size});
    if (!isThere) canvas.end();
    x += size + 1;
  };
  // A count of 12 gives two large stars and two small; 5 stays five small ones.
  Value large = count_ > kLarge ? std::min(count_ / kLarge, kMostLarge) : 0;
  Value rest = count_ > kLarge ? count_ % kLarge : count_;
  for (Value n = 0; n < large; ++n) star(box().h, true);
  for (Value n = 0; n < rest; ++n) star(small, true);
  for (Value n = count_; n < std::min(most_, kLarge); ++n) star(small, false);
}
