/*
 * Shows one shop item and starts its purchase. bind() gives the row its own copy of the item, and
 * update() then reads price, refusal and time from it again. A lock takes the place of the price
 * while the item can't be had.
 */
#include "shop/CtlShopGeneralItem.h"

#include "battle/Shield.h"
#include "core/Format.h"
#include "storage/Database.h"
#include "ui/Usable.h"

void CtlShopGeneralItem::bind(const ShopItem& item) {
  item_.emplace(item);
  buy_.picture = item.kind.paidWith->picture;
  desc_.down = Align::start;
  lock_.veils = false;
  update();
}

void CtlShopGeneralItem::update() {
  // An update can come before the first bind().
  if (!item_) return;
  const Lot lot = item_->brings();
  tile_.show(lot.good);
  tile_.set(lot);
  desc_.set(lot.good ? item_->desc() : "?");
  buy_.setCaption(getNumberText(item_->price().amount, i.lng));
  setUsable(buy_, item_->whyNot());
  Value until = item_->runsUntil();
  left_.show(until > i.d.serverTime);
  left_.until(until);
  // A missing VIP level goes before a full store, so only one reason is shown.
  if (int level = item_->neededVIP())
    lock_.opensAt("VIP", level);
  else if (item_->isFull())
    lock_.says(text("ResouceFull"));
  else
    lock_.open();
  const bool isLocked = lock_.on();  // it says why, in the place of the price
  setUsable(tile_, !isLocked);
  buy_.show(!isLocked);
  Value full = item_->fullPrice();
  fullPrice_.show(full > 0 && !isLocked);
  fullPrice_.set(getNumberText(full, i.lng));
}

// Shields have a question of their own and end in addShieldTime(); all else is left to the item.
void CtlShopGeneralItem::buy() { item_->kind == shop::shield ? start(protect()) : item_->ask(); }

Routine CtlShopGeneralItem::protect() {
  // Read before the wait, so that the hours stay the same even if the row is bound to another item
  // meanwhile.
  const Value hours = item_->brings().amount;
  // The question holds until the shield is locked; other refusals, such as a lack of means, don't
  // end it.
  UIEngine::Asking asking{
      .question = text("ShieldConfirm1") + '\n' + text("ShieldConfirm2"),
      .price = item_->price(),
      .holds = [this, hours] { return whyNotShield(i, hours).reason != Refusal::locked; }};
  bool isSure = co_await u.confirm(std::move(asking));
  if (!isSure) co_return;
  co_await addShieldTime(i, hours);
}
