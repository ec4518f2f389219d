/*
 * Asks a question on a sheet and keeps the choice in `answer`, which stays empty until a button or
 * the back key sets it. Each update renews the words, lays out the sheet by their height and
 * checks whether the price can be paid.
 */
#include "ui/Question.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "ui/UIEngine.h"

namespace {
constexpr float kWidth = 560, kEdge = 24, kTallest = 360;
}

// A price replaces the words of the yes. It is read from the parameter, as `price_` is initialized
// after the buttons.
Question::Question(Parent parent, Words question, Words yes, Words no, const Lot& price)
    : Cover(parent, look::veil),
      words_(std::move(question)),
      no_(&sheet_, no, [this] { answer = false; }),
      yes_(
          &sheet_, price.good ? Words(amountOf(price)) : std::move(yes), [this] { answer = true; }, {},
          look::yes),
      out_(no.empty() ? &yes_ : &no_, *this),
      price_(price) {
  opens_ = true;
  no_.show(!no.empty());
  if (!price.good) return;
  yes_.picture = price.good->picture;
  paidWith_.set(price.good->picture);
  tooMuch_.set(amountOf(price));
}

void Question::update() {
  question_.set(words_.now(platform()));  // before it is measured
  layOut();
  checkPrice();
}

void Question::layOut() {
  float inside = kWidth - 2 * kEdge;
  // The words get between 64 and 360 in height; longer ones scroll.
  float words = std::clamp(question_.wish(inside).h, 64.f, kTallest), height = words + look::line + 3 * kEdge;
  question_.place(kEdge, kEdge, inside, words);
  sheet_.place(Place::inside().middle({kWidth, height}));

  bool hasNo = no_.on();
  float width = (inside - kEdge) / 2, top = height - kEdge - look::line;
  no_.place(kEdge, top, width, look::line);
  // Beside a no the yes starts at 292, alone in the middle at 158; both are 244 wide.
  yes_.place(hasNo ? kWidth - kEdge - width : (kWidth - width) / 2, top, width, look::line);

  Box priced = yes_.place();
  paidWith_.place(priced.x + width / 2 - 44, priced.y + 14, 36, 36);
  tooMuch_.place(priced.x + width / 2, priced.y, width / 2, look::line);
}

std::string Question::amountOf(const Lot& price) const {
  return getNumberText(price.amount, above<UIEngine>().i.lng);
}

void Question::checkPrice() {
  // Without a price there is nothing to pay, and the yes stays.
  bool canPay = !price_.good || above<UIEngine>().i.goods.has(price_);
  yes_.show(canPay);
  paidWith_.show(!canPay);
  tooMuch_.show(!canPay);
}
