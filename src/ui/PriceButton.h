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

  void setPrice(const Cost& cost);  // of one good; otherwise it tells none
  // Below the caption. The price then stands beside both, in a list below that of the row above.
  void setTimeLeft(Words time) { left_.set(std::move(time)); }
  void setStyle(const TextStyle& style);  // of all its words

 protected:
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  void arrangeLines();

  IconAmount price_{this, {}, {}, look::caption};
  Text left_{this, {}, {}, look::caption};
};
