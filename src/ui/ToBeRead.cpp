#include "ui/ToBeRead.h"

#include "ui/UIEngine.h"

Box ToBeRead::taken() const {
  Box box = widget().rect();
  return {box.x, box.y + head_, box.w, box.h - head_};
}

std::optional<float> ToBeRead::freeTop(const UIEngine& u, Box wanted, Order order) {
  constexpr float kApart = 8;
  std::vector<Box> taken;
  for (const Landmark* mark : u.landmarks)
    if (auto* words = dynamic_cast<const ToBeRead*>(mark);
        words && words->order_ < order && words->widget().shown())
      taken.push_back(words->taken());

  std::vector<float> tops{wanted.y};
  for (Box box : taken) {
    tops.push_back(box.y - kApart - wanted.h);
    tops.push_back(box.bottom() + kApart);
  }
  std::optional<float> best;
  for (float top : tops) {
    Box there{wanted.x, top, wanted.w, wanted.h};
    bool isFree = top >= 0 && there.bottom() <= u.box().h &&
                  std::ranges::all_of(taken, [&](Box box) { return box.common(there).empty(); });
    if (isFree && (!best || std::abs(top - wanted.y) < std::abs(*best - wanted.y))) best = top;
  }
  return best;
}
