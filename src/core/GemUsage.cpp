/*
 * Keeps a list of purchases and takes one request at a time from question to payment. `gemRequest`
 * finds the row, has it checked and priced, and leaves the request in `gemUsageInfo`. From there
 * `doGemUsage` takes it, checks it again and pays the stored price, or `refuse` drops it. Work to
 * be finished and missing goods become ordinary rows in the `add` overloads, so the later steps
 * know one kind only.
 */
#include "core/GemUsage.h"

#include "core/Analytics.h"
#include "core/GemPrices.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

constexpr Value kLongAgo = 100;  // an end that has passed: what waits for it is done with the next look

// Without a good: nobody sells it.
Lot resourceOf(FieldView info) {
  constexpr std::array kSold{&good::money, &good::material, &good::timeSand, &good::civilizationRes};
  const Good* good = findGood(info["resType"].str());
  // This also catches a name that is no good at all, as null is not in the list.
  if (std::ranges::find(kSold, good) == kSold.end()) return {};
  return {good, "", info["resCount"].GetNumber()};
}

}  // namespace

GemUsage::GemUsage(DataEngine& i) : i_(i) {
  add({.mode = "refillResource",
       .valid =
           [&i](FieldView info) {
             const Lot lot = resourceOf(info);
             return lot.good && lot.amount >= 0 && i.goods.isWorthPaying(lot);
           },
       .price =
           [&i](FieldView info) {
             const Lot lot = resourceOf(info);
             // The good is not null here, because a price is asked for only after `valid` has said
             // yes.
             return calcResourceToGem(i, lot.amount, *lot.good);
           },
       .effect = [&i](FieldView info) { i.goods.gain({resourceOf(info)}, "refillResource"); },
       .event =
           [](FieldView info) { return GemPurchase::Event{"gemRefillResource" + info["resType"].str()}; }});
}

void GemUsage::add(const GemFinish& finish) {
  // The row outlives the parameter, so its functions hold copies of it. They hold `this` as well,
  // which ties the rows to this object.
  auto left = [this, finish](FieldView info) -> Value { return finish.work.left(i_, finish.record(info)); };
  // Only work with time left can be bought, and the price follows what is left at the moment of
  // asking. The effect moves the end of the work into the past.
  add({.mode = finish.mode,
       .valid = [left](FieldView info) { return left(info) > 0; },
       .price = [this, left](FieldView info) { return calcTimeToGem(i_, left(info)); },
       .effect = [this,
                  finish](FieldView info) { finish.work.startUntil(i_, finish.record(info), kLongAgo); },
       .event =
           [finish](FieldView info) {
             // With an id the value is 1, which makes `doGemUsage` tell a second event under the
             // label; without one only the price is told.
             return GemPurchase::Event{std::string(finish.event), info[finish.id].text(), !finish.id.empty()};
           }});
}

void GemUsage::add(const GemMissing& missing) {
  add({.mode = missing.mode,
       .valid = [this](FieldView info) { return i_.goods.hasRoomFor(readLots(info["lots"])); },
       .price = [missing](FieldView info) { return missing.price(readLots(info["lots"])); },
       .effect =
           [this, missing](FieldView info) {
             for (const Lot& lot : readLots(info["lots"]))
               i_.goods.inc(*lot.good, lot.id, lot.amount, missing.mode);
           },
       .event = [missing](FieldView) { return GemPurchase::Event{std::string(missing.mode)}; }});
}

// The pointer leads into the vector, so it holds only until the next `add`.
const GemPurchase* GemUsage::find(std::string_view mode) const {
  auto found = std::ranges::find(purchases_, mode, &GemPurchase::mode);
  if (found != purchases_.end()) return &*found;
  i_.platform.log.fail("unknown gemUsageInfo mode " + std::string(mode));
  return nullptr;
}

Value GemUsage::price(std::string_view mode, const BSONObject& fields) const {
  const GemPurchase* purchase = find(mode);
  return purchase && purchase->valid(fields) ? purchase->price(fields) : Cost::unknown;
}

bool GemUsage::gemRequest(std::string_view mode, std::string_view promMsg, const BSONObject& fields) {
  // The old request goes even when the new one comes to nothing.
  gemUsageInfo = {};
  ++requests;
  Value price = this->price(mode, fields);
  if (price == Cost::unknown) return false;
  // The fields stay in the request because the check, the effect and the event read them again
  // when he pays.
  gemUsageInfo = fields;
  gemUsageInfo.Merge(BSONObject{{"mode", mode},
                                {"promMsg", i_.lng.getText(promMsg)},
                                {"price", price},
                                {"paidWith", find(mode)->paidWith->name}});
  return true;
}

bool GemUsage::isValid() const {
  // Without a request nothing is looked up, because `find` logs a mode that it doesn't know.
  const GemPurchase* purchase = gemUsageInfo ? find(gemUsageInfo["mode"].str()) : nullptr;
  return purchase && purchase->valid(gemUsageInfo);
}

bool GemUsage::doGemUsage() {
  // Taken out first: whatever happens next, the same request can't be paid twice.
  const BSONObject info = std::exchange(gemUsageInfo, {});
  std::string mode = info["mode"].str();
  const GemPurchase* purchase = find(mode);
  if (!purchase || !purchase->valid(info)) return false;
  // The effect is handed to `spend`, with the price that was stored. When that fails there is
  // neither a sync nor an event.
  if (!i_.goods.spend({{*purchase->paidWith, info["price"]}}, mode, [&] { purchase->effect(info); }))
    return false;
  i_.sync.beatSoon();  // the price is on the server together with what it has bought
  GemPurchase::Event event = purchase->event(info);
  const Value price = info["price"].GetNumber();
  // A price of 500 is told as -500 under the event's label in a sale, and otherwise as 500 under
  // "price".
  if (event.isSale)
    i_.analytics.event(event.category, "", event.label, -price);
  else
    i_.analytics.event(event.category, "", "price", price);
  if (event.value) i_.analytics.event(event.category, "", event.label, event.value);
  return true;
}
