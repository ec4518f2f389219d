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
    float middle = box().h / 2;
    canvas.line({0, middle}, {measured().w, middle}, look::danger, 2);
  }
};
