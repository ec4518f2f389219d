#include "ui/Lock.h"

#include "core/Format.h"

namespace {
constexpr float kPadlock = 56, kBuy = 140, kTwoLines = 54;
}

Lock::Lock(Parent parent, Place place) : Piece(parent, place) {
  startHidden();
  buy_.picture = "iconGem";
}

void Lock::opensAt(const std::string& what, Value level) { says(what + " Lv. " + std::to_string(level)); }

void Lock::opensAt(const SlotLevel& level) {
  opensAt(level.by == SlotLevel::vip ? "VIP" : text("Palace"), level.level);
}

void Lock::says(std::string words) {
  words_.set(std::move(words));
  words_.show();
  buy_.hide();
  relayout();
  show();
}

void Lock::costs(Value gems, Button::Action buy) {
  buy_.setCaption(getNumberText(gems, i.lng));
  buy_.action = std::move(buy);
  buy_.show();
  words_.hide();
  relayout();
  show();
}

bool Lock::isRow() const { return boxNow().w > 2 * boxNow().h; }

// On a row the lock stands at its end, so that the row's name can be read; on a tile it is in the middle.
void Lock::arrange() {
  Size all = boxNow().size();
  bool isRow = this->isRow();
  Size words = words_.wish(isRow ? 0 : all.w - 2 * look::gap);
  Size beside = buy_.on() ? Size{std::min(kBuy, all.w - 2 * look::gap), look::touch} : words;
  // Side by side all locks stand at the same height, however long their words are.
  float under = isRow ? 0 : std::max(kTwoLines, beside.h) + look::gap;
  float picture = std::min(kPadlock, all.h - foot - 2 * look::gap - under);
  if (isRow) {
    float end = all.w - (veils ? look::gap : 0), x = end - look::gap - beside.w;
    giveBox(buy_, {x, (all.h - beside.h) / 2, beside.w, beside.h});
    giveBox(words_, {x, 0, beside.w, all.h});
    giveBox(picture_, {x - look::gap - picture, (all.h - picture) / 2, picture, picture});
    float height = std::min(look::line, all.h);  // as the button that will be there
    float left = x - 2 * look::gap - picture;
    plate_ = {left, (all.h - height) / 2, end - left, height};
  } else {
    all.h -= foot;
    float top = (all.h - picture - under) / 2, below = top + picture + look::gap;
    giveBox(picture_, {(all.w - picture) / 2, top, picture, picture});
    giveBox(buy_, {(all.w - beside.w) / 2, below, beside.w, beside.h});
    Box said{(all.w - words.w) / 2, below, words.w, words.h};
    giveBox(words_, said);
    plate_ = foot > 0 && !buy_.on() ? said.grown(4) : Box{};
  }
}

void Lock::draw(Canvas& canvas) {
  // What stands on a row is to be read, and its letters are dark.
  if (veils)
    canvas.box({0, 0, box().w, box().h}, isRow() ? look::paper.faded(0.55f) : look::veil, look::round);
  canvas.box(plate_, look::toast, look::round);
}
