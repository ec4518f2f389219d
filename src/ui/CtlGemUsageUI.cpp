#include "ui/CtlGemUsageUI.h"

#include "core/GemUsage.h"

void CtlGemUsageUI::onFrame(float) {
  if (std::exchange(asked_, i.gemUsage.requests) != i.gemUsage.requests && i.gemUsage.gemUsageInfo)
    start(ask());
}

Routine CtlGemUsageUI::ask() {
  const int number = asked_;
  auto isLast = [this, number] { return number == i.gemUsage.requests; };
  FieldView info = i.gemUsage.gemUsageInfo;
  UIEngine::Asking asking{.question = info["promMsg"].str(),
                          .price = {findGood(info["paidWith"].str()), "", info["price"].GetNumber()},
                          .holds = [this, isLast] { return isLast() && i.gemUsage.isValid(); }};
  bool pays = co_await u.confirm(std::move(asking));
  if (!isLast()) co_return;  // another question has taken its place
  if (pays) {
    i.gemUsage.doGemUsage();
  } else {
    i.gemUsage.refuse();
  }
}
