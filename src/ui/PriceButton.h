// A button that tells its price: beside its caption, or below it where the button is high.
//
//   PriceButton search_{this, "BtnMatch"_t, [this] { search(); }, actions_.right(230)};
//   search_.setPrice({{good::timeSand, 750}});
//
// What costs several goods has a `CostView` beside it instead.
#pragma once

#include "core/Cost.h"
#include "engine/Button.h"
#include "ui/IconAmount.h"

class PriceButton : public Button {
 public:
  using Button::Button;

  void setPrice(const Cost& cost);  // of one good, or nothing

 protected:
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  IconAmount price_{this, {}, {}, look::caption};
};
