#include "ui/IconAmount.h"

#include "core/Format.h"

namespace {
constexpr float kBesideIcon = 6;
}

void IconAmount::set(Value number) { amount.set(getNumberText(number, i.lng)); }

Size IconAmount::wish(float) const {
  Size words = amount.wish(0);
  return {words.h + kBesideIcon + words.w, words.h};
}

void IconAmount::arrange() {
  Size size = boxNow().size();
  giveBox(icon, {0, 0, size.h, size.h});
  giveBox(amount, {size.h + kBesideIcon, 0, size.w - size.h - kBesideIcon, size.h});
}
