/*
 * Shows how much of one good the player holds. Built with a details card, it opens the card while
 * a finger is down; built with a function, it has no bar and calls the function on release.
 */
#include "game/CtlResourcePopup.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "engine/Input.h"
#include "engine/Pointer.h"
#include "game/CtlResourcePopupDetails.h"

namespace {
constexpr Box kPlace{0, 0, 108, look::touch}, kIcon{5, 13, 30, 30};
}

CtlResourcePopup::CtlResourcePopup(Parent parent, const Good& itsGood,
                                   CtlResourcePopupDetails& resourceDetail, std::string title)
    : Piece(parent, kPlace),
      good(itsGood),
      cardTitle(std::move(title)),
      resourceDetail_(&resourceDetail),
      icon_(this, std::string(itsGood.picture), kIcon) {
  boost_.hide();
}

CtlResourcePopup::CtlResourcePopup(Parent parent, const Good& itsGood, std::function<void()> pressed)
    : Piece(parent, kPlace),
      good(itsGood),
      pressed_(std::move(pressed)),
      icon_(this, std::string(itsGood.picture), kIcon) {
  boost_.hide();
  bar_.hide();
  amount_.place(38, 8, 68, 40);
}

void CtlResourcePopup::onPress(Touch&) {
  // The card stays closed while a panel is open.
  if (resourceDetail_ && !u.activePopupUI()) resourceDetail_->open(*this);
}

void CtlResourcePopup::onRelease(Touch& touch) {
  if (resourceDetail_) resourceDetail_->hide();
  // A finger that slid off before release does not count as a press.
  if (pressed_ && hit(touch.at)) pressed_();
}

void CtlResourcePopup::onCancel(Touch&) {
  // A cancelled touch must close the card too, or it would stay open.
  if (resourceDetail_) resourceDetail_->hide();
}

void CtlResourcePopup::update() {
  // Text and bar both take this followed number, not the held amount, so they move together.
  const Value shown = number_.follow(i.goods.held(good), u);
  amount_.set(getNumberText(shown, i.lng));
  if (good.most) bar_.set(shown, good.most(i, good));
}

void CtlResourcePopup::draw(Canvas& canvas) {
  // Fingers find more than is seen.
  Size size = box().size();
  canvas.begin({0, 6, size.w, size.h - 12});
  look::plate(canvas, {size.w, size.h - 12});
  canvas.end();
}
