/*
 * Lets the player pick an amount of one good and see what it would bring in other qualities. The
 * targets are made once, one for each quality, and choose() only hides and places them anew.
 * update() reads what is held and gives the picked amount to the targets, whose buttons lead back
 * to exchange().
 */
#include "king/CtlKingItemExchangeUI.h"

#include "core/Goods.h"
#include "king/Exchange.h"
#include "ui/Usable.h"

CtlKingItemExchangeTarget::CtlKingItemExchangeTarget(Parent parent, int theQuality, Place place,
                                                     Button::Action exchange)
    : Piece(parent, place),
      quality(theQuality),
      exchange_(this, "BtnExchange"_t, std::move(exchange), inside_.right({170, look::touch}), look::yes) {}

void CtlKingItemExchangeTarget::set(const Lot& base) {
  const Value gained = getExchangeEstimate(i, base, quality);
  gained_.icon.set(i.goods.getPicture(base));
  gained_.set(gained);
  // An amount too small for a single piece brings 0, which keeps the button unusable.
  setUsable(exchange_, gained > 0, "ChooseAmount");
}

void CtlKingItemExchangeTarget::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, look::quality[static_cast<size_t>(quality)], look::round);
  canvas.frame({0, 0, all.w, all.h}, look::edge, 1, look::round);
}

CtlKingItemExchangeUI::CtlKingItemExchangeUI(Parent parent, Place place, Button::Action done)
    : Piece(parent, place), done_(std::move(done)) {
  startHidden();
  for (int quality = 1; quality <= std::ssize(kQualities); ++quality)
    targets_.push_back(
        &make<CtlKingItemExchangeTarget>(quality, Place(), [this, quality] { exchange(quality); }));
}

void CtlKingItemExchangeUI::choose(const Lot& base) {
  base_ = base;
  count_.setAmount(0);
  if (base.good) {
    int row = 0;  // all qualities but its own
    for (CtlKingItemExchangeTarget* target : targets_) {
      target->show(target->quality != getQuality(base));
      // The visible targets close the gap: for a base of quality 2, qualities 1, 3 and 4 take rows
      // 0, 1 and 2. There is one row fewer than qualities, which relies on the base having a
      // quality. CtlKingItemUI turns away those with 0.
      if (target->on()) target->place(targetsPlace_.row(row++, std::ssize(kQualities) - 1));
    }
    update();
  }
  show(base.good != nullptr);
}

void CtlKingItemExchangeUI::update() {
  if (!base_.good) return;
  name_.set(i.goods.getShowName(base_));
  // Asked anew, because the amount in base_ dates from the moment of choosing.
  const Value held = i.goods.held(*base_.good, base_.id);
  count_.setRoom(held);
  count_.setInteractable(held > 0);
  for (CtlKingItemExchangeTarget* target : targets_) target->set({base_.good, base_.id, count_.amount()});
}

void CtlKingItemExchangeUI::exchange(int quality) {
  // A refusal leaves the choice and the amount as they are.
  if (Refusal why = exchangeItem(i, {base_.good, base_.id, count_.amount()}, quality)) return;
  u.toast(text("ExchangeSucceeded"), "green");
  done_();
}
