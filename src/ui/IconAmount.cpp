#include "ui/IconAmount.h"

#include "core/Format.h"

namespace {
constexpr float kGap = 6;
}

void IconAmount::set(Value number) { amount.set(getNumberText(number, i.lng)); }

Size IconAmount::wish(float) const {
  Size words = amount.wish(0);
  return {words.h + kGap + words.w, words.h};
}

void IconAmount::arrange() {
  Size size = boxNow().size();
  giveBox(icon, {0, 0, size.h, size.h});
  giveBox(amount, {size.h + kGap, 0, size.w - size.h - kGap, size.h});
}
