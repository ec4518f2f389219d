/*
 * Adds a price, and if need be a time left, to a button and divides its face between them.
 * `arrange` picks one of three layouts: two lines with the price beside them, price below the
 * caption, or both side by side.
 */
#include "ui/PriceButton.h"

#include "core/Format.h"
#include "ui/UIEngine.h"

namespace {
constexpr float kBeside = 8, kTall = 90, kWords = 36;
constexpr float kColumn = 0.44f;  // of the width, for a price beside two lines
}  // namespace

void PriceButton::setPrice(const Cost& cost) {
  // Any other number of goods hides the price, and `front` is not reached for an empty cost.
  price_.show(cost.lots().size() == 1);
  if (!price_.on()) return;
  const Lot& price = cost.lots().front();
  price_.icon.set(price.good->picture);
  price_.set(getPriceText(price.amount, above<UIEngine>().i.lng));
}

void PriceButton::setStyle(const TextStyle& style) {
  for (Text* words : {&label, &left_, &price_.amount}) words->setStyle(style);
}

void PriceButton::arrange() {
  Button::arrange();
  if (!left_.words().empty()) return arrangeLines();
  if (!price_.on()) return;
  const Size size = boxNow().size(), price = price_.wish(0);
  if (size.h >= kTall) {
    const float top = (size.h - kWords - price.h) / 2;
    giveBox(label, {kBeside, top, size.w - 2 * kBeside, kWords});
    giveBox(price_, {(size.w - price.w) / 2, top + kWords, price.w, price.h});
    return;
  }
  // The caption gives way, never the price. With a width of 200, a price of 60 and a caption of
  // 90, the pair starts at 21.
  const float caption = std::min(label.wish(0).w, size.w - price.w - 3 * kBeside),
              left = (size.w - caption - kBeside - price.w) / 2;
  giveBox(label, {left, 3, caption, size.h - 9});
  giveBox(price_, {left + caption + kBeside, (size.h - 3 - price.h) / 2, price.w, price.h});
}

void PriceButton::arrangeLines() {
  Box words = labelBox();
  if (price_.on()) {
    const float column = words.w * kColumn;
    const Size price = price_.wish(0);
    words.w -= column;
    giveBox(price_, {words.right() + kBeside, words.y + (words.h - price.h) / 2,
                     std::min(column - kBeside, price.w), price.h});
  }
  // Halved only after the price is placed, which is centred on the full height of both lines.
  words.h /= 2;
  giveBox(label, words);
  giveBox(left_, {words.x, words.bottom(), words.w, words.h});
}

void PriceButton::draw(Canvas& canvas) {
  Button::draw(canvas);
  // After the button has drawn itself, so that price and time move with the caption.
  price_.pose.move = left_.pose.move = label.pose.move;
  price_.amount.pose.tint = label.pose.tint;
}
