/*
 * Answers the inventory's questions from the brotherhood's record, and turns selling and
 * activating into requests to the server. Both go through BrotherhoodRules::change, which checks
 * the right before it sends. The record itself is only read here; it becomes another when the
 * answer brings a new one.
 */
#include "brotherhood/BroStock.h"

#include "brotherhood/BrotherhoodRules.h"
#include "core/Path.h"
#include "core/ScrollKind.h"
#include "core/ScrollPrices.h"
#include "storage/Database.h"

FieldView BroStock::records() const { return i_.brotherhood.record(); }

Lot BroStock::held(const std::string& id, int level) const {
  // An id that the items table knows is an item, whatever its level; the level only helps to tell
  // the kinds of scrolls apart.
  const Good& good = i_.d.db["items"].HasField(id) ? good::item : copiesOf(id, level);
  return {&good, id, fieldAt(records(), good.path, id).GetNumber()};
}

Cost BroStock::activationCost(const std::string& scroll) const {
  return broScrollCost(records(), i_.d.db, scroll);
}

Refusal BroStock::whyNotActivate(const std::string& scroll) const {
  Refusal why = whyNotUseBroScroll(records(), i_.d.db, scroll);
  if (why.key == "ScrollFailedUnit") why.value = i_.lng.getText(why.value);
  // The last level outweighs the rank, as no rank could help there. The rank in turn outweighs the
  // remaining reasons.
  if (why.reason == Refusal::lastLevel) return why;
  Refusal rank = i_.brotherhood.whyNot(bro::activate);
  return rank ? rank : why;
}

Refusal BroStock::activate(const std::string& scroll) {
  if (Refusal why = whyNotActivate(scroll)) return why;
  // The scroll is used on a copy, which yields what to tell the server and leaves the stored
  // record alone.
  BSONObject copy = records();
  BroChange change = useBroScroll(copy, i_.d.db, scroll);
  if (change.why) return change.why;
  return i_.brotherhood.change(bro::activate, service::brotherhoodActivateScroll, std::move(change.told), {},
                               [this] { i_.shell.toast(i_.lng.getText("ScrollActivateSuccess2"), "green"); });
}

Value BroStock::sellPrice(const std::string& id, int level) const { return broSellPrice(i_.d.db, id, level); }

Refusal BroStock::whyNotSell() const { return i_.brotherhood.whyNot(bro::sell); }

Refusal BroStock::sell(const std::string& id, int level, Value amount) {
  Lot there = held(id, level);
  Value price = sellPrice(id, level);
  if (price <= 0 || amount <= 0) return {Refusal::gone};
  // Names what is missing: 5 asked of 3 held gives a lot of 2.
  if (amount > there.amount) return {Refusal::missing, {{there.good, id, amount - there.amount}}};
  std::string_view type = there.good == &good::item ? "item" : isCompound(id) ? "compoundScroll" : "scroll";
  return i_.brotherhood.change(bro::sell, service::brotherhoodSellItem,
                               {{"itemType", type},
                                {"itemIndex", id},
                                {"itemLv", level},
                                {"sellAmount", amount},
                                {"sellMoney", safeMultiply(price, amount)}});
}
