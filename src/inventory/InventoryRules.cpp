/*
 * Does for the player's own goods what a stock has to offer, with the database as its records.
 * Selling and crafting go the same way: work out the price, return a refusal if something stands
 * against it, and only then spend, with a callback that hands over what is gained. The constructor
 * registers what gems can do here, and frame() moves activations and the upgrade along.
 */
#include "inventory/InventoryRules.h"

#include "core/Analytics.h"
#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/ScrollKind.h"
#include "core/ScrollPrices.h"
#include "core/Units.h"
#include "inventory/Activation.h"
#include "storage/Database.h"

namespace {

// What it would cost to buy them, in gems.
Value priceOf(const DataEngine& i, const std::vector<Lot>& lots) {
  // The worth is summed up in money first and turned into gems once at the end. A good without a
  // rule of its own counts 1 for each, so 100 money and 2 time sand are worth 100 + 2 * 3 = 106.
  Value worth = 0;
  for (const Lot& lot : lots) {
    Value one = 1;
    if (lot.good == &good::scroll) one = i.d.db["Scrolls"][lot.id]["money"].GetNumber();
    if (lot.good == &good::item)
      one = safeMultiply(i.d.db["gameSettings"]["itemGemRatio"].GetNumber(),
                         std::max<Value>(1, i.d.db["buildings"]["palaceLv"].GetNumber()));
    if (lot.good == &good::timeSand) one = 3;
    worth = safeAdd(worth, safeMultiply(one, lot.amount));
  }
  return calcResourceToGem(i, worth, good::money);
}

}  // namespace

InventoryRules::InventoryRules(DataEngine& i) : Feature(i, "inventory") {
  i.gemUsage.add(GemFinish{.mode = "finishScrollActivate",
                           .event = "finishScrollActivate",
                           .work = kActivation,
                           .record = [&i](FieldView info) {
                             std::string id = info["scrollIndex"].str();
                             return Field(i.d.db[scrollKindOf(id).section][id]);
                           }});
  // All upgrades share one slot, so the record doesn't depend on the info, while an activation is
  // looked up by its scroll.
  i.gemUsage.add(GemFinish{.mode = "finishScrollUpgrading",
                           .event = "gemFinishScrollUpgrading",
                           .work = kScrollUpgrade,
                           .record = [&i](FieldView) { return Field(i.d.db["scrolls"]); }});
  i.gemUsage.add(GemMissing{.mode = "buyScrollMaterial",
                            .price = [&i](const std::vector<Lot>& lots) { return priceOf(i, lots); }});
}

void InventoryRules::frame(double) {
  checkActivations(i_);
  upgrade.frame();
}

// --- The player's own stock

FieldView InventoryRules::records() const { return i_.d.db; }

bool InventoryRules::isListed(const std::string& unit) const { return i_.units.isUnitUnlocked(unit); }

// An id in the items table is an item, whatever the level. Any other is taken for a scroll, and
// the level then helps to choose the good that its copies are.
Lot InventoryRules::held(const std::string& id, int level) const {
  const Good& good = i_.d.db["items"].HasField(id) ? good::item : copiesOf(id, level);
  return {&good, id, i_.goods.held(good, id)};
}

// The leading :: calls the free function; without it the name would mean this method itself. The
// same holds for the others below that share a name with one.
Cost InventoryRules::activationCost(const std::string& scroll) const {
  return ::activationCost(i_.d.db, scroll);
}
Refusal InventoryRules::whyNotActivate(const std::string& scroll) const {
  return ::whyNotActivate(i_, scroll);
}
Refusal InventoryRules::activate(const std::string& scroll) { return ::activate(i_, scroll); }

Value InventoryRules::sellPrice(const std::string& id, int level) const {
  return ::sellPrice(i_.d.db, id, level);
}

// As many as his store has room for, and one more where a part of its price finds some.
Value InventoryRules::sellable(const std::string& id, int level) const {
  const Value held = this->held(id, level).amount, price = sellPrice(id, level);
  // Without a price there is nothing to divide by, so the store sets no limit.
  if (price <= 0) return held;
  const Value room = std::max<Value>(0, i_.goods.resourceVacancy(good::money));
  // With room for 250 and a price of 100, two fit and 50 is left over, which allows a third. If he
  // holds only two, it stays at two.
  return std::min(held, room / price + (room % price > 0));
}

Refusal InventoryRules::whyNotSell() const {
  if (i_.goods.resourceVacancy(good::money) > 0) return {};
  return {.reason = Refusal::locked, .key = "ResouceFull"};
}

Refusal InventoryRules::sell(const std::string& id, int level, Value amount) {
  Value price = sellPrice(id, level);
  if (price <= 0 || amount <= 0) return {Refusal::gone};
  const Good& good = *held(id, level).good;
  if (Refusal why = i_.goods.lacking({{good, id, amount}})) return why;
  if (Refusal why = whyNotSell()) return why;
  // The goods have to cover the whole amount asked for, but too little room in the store only
  // lowers it: of 5 asked for, 3 are sold if 3 are sellable.
  amount = std::min(amount, sellable(id, level));
  i_.goods.spend({{good, id, amount}}, "sellInventoryItem",
                 [&] { i_.goods.gain(good::money, "", safeMultiply(price, amount), "sellInventoryItem"); });
  return {};
}

// --- Compound scrolls

Cost InventoryRules::craftingCost(const std::string& scroll) const { return ::craftingCost(i_.d.db, scroll); }

Refusal InventoryRules::craft(const std::string& scroll) {
  Cost cost = craftingCost(scroll);
  // A refusal leaves here before anything is spent or reported.
  if (Refusal why = i_.goods.lacking(cost)) return why;
  i_.goods.spend(cost, "scrollCraft", [&] { i_.goods.inc(good::compoundScroll, scroll, 1); });
  FieldView row = i_.d.db["CompoundScrolls"][scroll];
  for (const char* paid : {"money", "timeSand"})
    i_.analytics.event("CraftScroll" + scroll, "Craft", paid, row[paid].GetNumber());
  return {};
}
