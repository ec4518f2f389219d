/*
 * Draws a named picture into its box, in part if the fill is below 1, and wishes for the picture's
 * own size, or for none if the name isn't found.
 */
#include "engine/Image.h"

#include "engine/Platform.h"

void Image::set(std::string_view name) {
  if (name == name_) return;
  name_ = name;
  relayout();
}

// Not-a-number has to be caught first, since clamping would let it through.
void Image::setFill(float amount) { amount_ = std::isnan(amount) ? 0 : std::clamp(amount, 0.f, 1.f); }

Size Image::wish(float) const {
  const auto* picture = platform().pictures.find(name_);
  return picture ? Size{static_cast<float>(picture->width), static_cast<float>(picture->height)} : Size{};
}

void Image::draw(Canvas& canvas) {
  Size size = box().size();
  if (tint.a <= 0 || amount_ <= 0) return;
  // Where all is laid out wider, a picture keeps its shape.
  Size own = widening() > 1 ? wish(0) : Size();
  // A 100 by 50 picture in a 300 by 100 box becomes 200 wide and starts at 50. Without a known
  // height it fills the box.
  float width = own.h > 0 ? std::min(size.w, size.h * own.w / own.h) : size.w, left = (size.w - width) / 2;
  bool turnsRound = pointsOn && mirrored();
  if (turnsRound) canvas.begin({0, 0, size.w, size.h}, {.wide = -1});
  canvas.picture(name_, {left, 0, width, size.h}, tint, {way, amount_});
  if (turnsRound) canvas.end();
}
