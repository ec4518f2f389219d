/*
 * Puts each new gem request to the player as a question and passes the answer back to i.gemUsage.
 * onFrame() notices requests by their number, and ask() waits for the answer in a coroutine.
 */
#include "ui/CtlGemUsageUI.h"

#include "core/Format.h"
#include "core/GemUsage.h"
#include "core/Goods.h"

void CtlGemUsageUI::onFrame(float) {
  // The exchange stores the new number at once, so a request starts one question, not one in every
  // frame.
  if (std::exchange(asked_, i.gemUsage.requests) != i.gemUsage.requests && i.gemUsage.gemUsageInfo)
    start(ask());
}

// "White - Leather +4, White - Wood +4", and the question below.
std::string CtlGemUsageUI::question(FieldView info) const {
  std::string words;
  auto name = [&](const std::string& what, Value amount) {
    // A single piece is named without its amount.
    addToList(words, what + (amount > 1 ? ' ' + getSignedNumberText(amount, i.lng) : ""), i.lng);
  };
  for (const Lot& lot : readLots(info["lots"])) name(i.goods.getShowName(lot), lot.amount);
  if (FieldView bought = info["bought"]) name(bought.str(), info["amount"].GetNumber());
  return words + (words.empty() ? "" : "\n") + info["promMsg"].str();
}

Routine CtlGemUsageUI::ask() {
  // A copy, since asked_ moves on with the next request while this one still waits.
  const int number = asked_;
  auto isLast = [this, number] { return number == i.gemUsage.requests; };
  FieldView info = i.gemUsage.gemUsageInfo;
  UIEngine::Asking asking{.question = question(info),
                          .price = {findGood(info["paidWith"].str()), "", info["price"].GetNumber()},
                          .holds = [this, isLast] { return isLast() && i.gemUsage.isValid(); }};
  bool pays = co_await u.confirm(std::move(asking));
  // Paying or refusing now would answer the newer request.
  if (!isLast()) co_return;  // another question has taken its place
  if (pays) {
    i.gemUsage.doGemUsage();
  } else {
    i.gemUsage.refuse();
  }
}
