#include "ui/Hint.h"

#include "ui/ToBeRead.h"
#include "ui/UIEngine.h"

namespace {
constexpr float kWidth = 440, kPadding = 18, kButton = 200;
constexpr float kAway = 14;  // from what it explains
constexpr float kHand = 58;  // is left free below that, for a hand
constexpr Size kSpeaker{77, 88};
constexpr float kTail = 12;  // of the frame, towards the speaker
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
    const float top = ToBeRead::freeTop(above<UIEngine>(), whole, ToBeRead::guide).value_or(at.y);
    place(at.x, top, mine.w, mine.h);
    const Box there = what.empty() ? Box() : parent()->toLocal(what);
    seat({-at.x, -top, stage.w, stage.h}, {there.x - at.x, there.y - top, there.w, there.h});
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

// On either side, as high as the frame begins or ends.
void Hint::seat(Box stage, Box what) {
  const Size mine = size();
  for (float x : {-kTail - kSpeaker.w, mine.w + kTail})
    for (float y : {mine.h - kSpeaker.h, 0.f}) {
      const Box seat{x, y, kSpeaker.w, kSpeaker.h};
      speaker.show(stage.holds(seat.at()) && stage.holds({seat.right(), seat.bottom()}) &&
                   seat.common(what).empty());
      if (!speaker.on()) continue;
      return speaker.place(seat);
    }
}

void Hint::draw(Canvas& canvas) {
  PopupSheet::draw(canvas);
  if (!speaker.on()) return;
  const Box seat = speaker.box();
  const bool isBefore = seat.x < 0;
  const float x = isBefore ? 2 : box().w - 2, tip = isBefore ? 2 - kTail : box().w - 2 + kTail,
              y = std::clamp(seat.centre().y, 20.f, box().h - 20);
  canvas.triangle({x, y - 10}, {tip, y}, {x, y + 10}, look::paper);
}
