// A price that holds no more: struck through.
#pragma once

#include "engine/Text.h"

class StruckText : public Text {
 public:
  explicit StruckText(Parent parent, Place place = {}, float size = 17)
      : Text(parent, {}, place, {.size = size, .colour = look::inkFaint, .wrap = false}) {}

 protected:
  void draw(Canvas& canvas) override {
    Text::draw(canvas);
    const float middle = box().h / 2, width = measured().w;
    const float left = parent()->mirrored() ? box().w - width : 0;  // words begin on the side where people do
    canvas.line({left, middle}, {left + width, middle}, look::danger, 2);
  }
};
