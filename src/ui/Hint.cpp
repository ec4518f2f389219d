#include "ui/Hint.h"

#include "ui/ToBeRead.h"
#include "ui/UIEngine.h"

namespace {
constexpr float kWidth = 440, kPadding = 18, kButton = 200;
constexpr float kAway = 14;  // from what it explains
constexpr float kHand = 58;  // is left free below that, for a hand
}  // namespace

Hint::Hint(Parent parent) : PopupSheet(parent) {
  startHidden();
  opens_ = true;
}

void Hint::set(Words words, Words answerWords, Button::Action act) {
  words_.set(std::move(words));
  answer.show(!answerWords.empty());
  answer.setCaption(std::move(answerWords));
  answer.action = std::move(act);
}

Size Hint::size() const {
  float height = words_.wish(kWidth - 2 * kPadding).h + 2 * kPadding;
  return {kWidth, height + (answer.on() ? look::touch + kPadding : 0)};
}

void Hint::standBeside(Box what) {
  Size mine = size(), stage = parent()->box().size();
  words_.place(kPadding, kPadding, mine.w - 2 * kPadding, words_.wish(mine.w - 2 * kPadding).h);
  answer.place((mine.w - kButton) / 2, mine.h - kPadding - look::touch, kButton, look::touch);
  auto stand = [&](Point at) {
    Box whole{0, at.y, stage.w, mine.h};
    place(at.x, ToBeRead::freeTop(above<UIEngine>(), whole, ToBeRead::guide).value_or(at.y), mine.w, mine.h);
  };
  if (what.empty()) return stand({(stage.w - mine.w) / 2, (stage.h - mine.h) * 0.8f});

  Box there = parent()->toLocal(what);
  Box taken{there.x, there.y, there.w, std::max(there.h, there.h / 2 + kHand)};
  float left = std::clamp(there.centre().x - mine.w / 2, kAway, std::max(kAway, stage.w - mine.w - kAway));
  float top = std::clamp(there.centre().y - mine.h / 2, kAway, std::max(kAway, stage.h - mine.h - kAway));
  const Point sides[] = {{left, taken.y - kAway - mine.h},
                         {left, taken.bottom() + kAway},
                         {taken.x - kAway - mine.w, top},
                         {taken.right() + kAway + kHand, top}};
  Box all = Box{0, 0, stage.w, stage.h}.grown(-2);
  auto fits = [&](Point at) { return all.holds(at) && all.holds(at + Point{mine.w, mine.h}); };
  auto side = std::ranges::find_if(sides, fits);
  // Where there is room nowhere, it stands at the edge that is farther away.
  Point at = side != std::end(sides)
                 ? *side
                 : Point{left, there.centre().y > stage.h / 2 ? kAway : stage.h - mine.h - kAway};
  stand(at);
}
