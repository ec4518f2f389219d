#include "ui/PriceButton.h"

#include "core/Format.h"
#include "ui/UIEngine.h"

namespace {
constexpr float kBeside = 8, kTall = 90, kWords = 36;
}

void PriceButton::setPrice(const Cost& cost) {
  price_.show(cost.lots().size() == 1);
  if (!price_.on()) return;
  const Lot& price = cost.lots().front();
  price_.icon.set(price.good->picture);
  price_.set(getPriceText(price.amount, above<UIEngine>().i.lng));
}

void PriceButton::arrange() {
  Button::arrange();
  if (!price_.on()) return;
  const Size size = boxNow().size(), price = price_.wish(0);
  if (size.h >= kTall) {
    const float top = (size.h - kWords - price.h) / 2;
    giveBox(label, {kBeside, top, size.w - 2 * kBeside, kWords});
    giveBox(price_, {(size.w - price.w) / 2, top + kWords, price.w, price.h});
    return;
  }
  const float caption = std::min(label.wish(0).w, size.w - price.w - 3 * kBeside),
              left = (size.w - caption - kBeside - price.w) / 2;
  giveBox(label, {left, 3, caption, size.h - 9});
  giveBox(price_, {left + caption + kBeside, (size.h - 3 - price.h) / 2, price.w, price.h});
}

void PriceButton::draw(Canvas& canvas) {
  Button::draw(canvas);
  price_.pose.move = label.pose.move;
  price_.amount.pose.tint = label.pose.tint;
}
