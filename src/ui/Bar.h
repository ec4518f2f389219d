// How much there is of the most there can be, with words on it if wanted.
#pragma once

#include "datatree/Value.h"
#include "engine/Text.h"

class Bar : public Node {
 public:
  explicit Bar(Parent parent, Place place = {}, Colour fill = look::accent, Colour ground = look::groove)
      : Node(parent, place), fill(fill), ground(ground) {}

  void set(Value amount, Value most) {
    set(safeDivide(static_cast<double>(amount), static_cast<double>(most)));
  }
  void set(double ratio) { ratio_ = static_cast<float>(clamp01(ratio)); }
  float ratio() const { return ratio_; }

  Colour fill, ground;
  Text label{this, {}, {}, look::centred(look::in(look::ink, look::small))};

  Size wish(float) const override { return {0, 24}; }

 protected:
  void arrange() override { giveBox(label, {0, 0, boxNow().w, boxNow().h}); }
  void draw(Canvas& canvas) override;

 private:
  float ratio_ = 0;
};
