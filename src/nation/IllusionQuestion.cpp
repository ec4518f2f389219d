/*
 * Each update multiplies the price of one illusion by the number on the slider, and checks whether
 * the player can pay it.
 */
#include "nation/IllusionQuestion.h"

#include "core/Goods.h"
#include "ui/Usable.h"

IllusionQuestion::IllusionQuestion(Parent parent, Value price) : Cover(parent, look::veil), price_(price) {
  opens_ = true;
}

void IllusionQuestion::update() {
  times_.set("X " + std::to_string(count()));
  const Cost price{{good::gem, safeMultiply(price_, count())}};
  yes_.setPrice(price);
  setUsable(yes_, above<UIEngine>().i.goods.lacking(price));
}
