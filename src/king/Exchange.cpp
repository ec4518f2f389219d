/*
 * Works out the king's stock and exchanges parts of it between qualities. The estimate, the check
 * and the exchange itself share rateOf(), so what is shown is what is given. A pair that can't be
 * exchanged has a rate that gives 0, which the check turns into a refusal.
 */
#include "king/Exchange.h"

#include "core/Goods.h"
#include "core/KingKind.h"
#include "storage/Database.h"

namespace {

struct Rate {
  // The defaults stand for no exchange: 0 given makes the estimate 0, and 1 taken keeps the
  // division valid.
  Value taken = 1, given = 0;  // so many of these for so many of those
};

Rate rateOf(const DataEngine& i, const Lot& base, int quality) {
  const int from = getQuality(base);
  if (from == 0 || quality < 1 || quality > std::ssize(kQualities) || quality == from) return {};
  FieldView settings = i.d.db["gameSettings"], step;
  if (base.good == &good::sceptre) step = settings[quality > from ? "sceptreUpRatio" : "sceptreDownRatio"];
  for (const KingKind* kind : kingKinds())
    if (base.good == &kind->material) step = kind->config(i.d.db)["exchangeRate"];
  if (step < 1) return {};
  Value factor = 1;
  // The ratio applies once per step of quality. With a ratio of 3, going from 1 to 3 takes 9 for
  // 1, and going from 3 to 1 gives 9 for 1.
  for (int steps = std::abs(quality - from); steps > 0; --steps)
    factor = safeMultiply(factor, step.GetNumber());
  return quality > from ? Rate{factor, 1} : Rate{1, factor};
}

// Swaps the quality at the end of the id: "cerealsWhite" loses its last five letters and gets the
// new name. The base must have a quality, or the index would be -1; exchangeItem() checks that
// first.
std::string inQuality(const Lot& base, int quality) {
  size_t before = kQualities[static_cast<size_t>(getQuality(base)) - 1].size();
  return base.id.substr(0, base.id.size() - before).append(kQualities[static_cast<size_t>(quality) - 1]);
}

}  // namespace

std::vector<Lot> kingStock(const DataEngine& i) {
  std::vector<Lot> stock;
  for (std::string_view quality : kQualities)
    stock.push_back({&good::sceptre, std::string(quality), i.goods.held(good::sceptre, quality)});
  for (const KingKind* kind : kingKinds()) {
    // By materials, and each from the least to the best. What nobody knows comes last.
    auto order = [kind](const Lot& lot) {
      // An unknown name finds the end of the list, which is the highest position and so sorts
      // last.
      auto known = std::ranges::find_if(kind->materials, [&](auto name) { return lot.id.starts_with(name); });
      return std::pair(known - kind->materials.begin(), getQuality(lot));
    };
    std::vector<Lot> lots;
    // The jewel is kept among the materials but has no quality in its id, so it is left out here
    // and added after the sorted ones.
    for (auto [id, held] : i.d.db["playerInfo"]["king"][kind->itemsKey()])
      if (id != kind->jewel.name) lots.push_back({&kind->material, id, held.GetNumber()});
    std::ranges::stable_sort(lots, {}, order);
    std::ranges::move(lots, std::back_inserter(stock));
    stock.push_back({&kind->jewel, "", i.goods.held(kind->jewel)});
  }
  std::erase_if(stock, [](const Lot& lot) { return lot.amount < 1; });
  return stock;
}

Value getExchangeEstimate(const DataEngine& i, const Lot& base, int quality) {
  Rate rate = rateOf(i, base, quality);
  // The division drops the remainder: 7 at 3 for 1 bring 2.
  return safeMultiply(std::max<Value>(0, base.amount) / rate.taken, rate.given);
}

Refusal whyNotExchange(const DataEngine& i, const Lot& base, int quality) {
  if (getQuality(base) == 0) return {.reason = Refusal::gone, .key = "CantExchangeItem"};
  if (getExchangeEstimate(i, base, quality) == 0) return {Refusal::missing};
  return i.goods.lacking({{*base.good, base.id, base.amount}});
}

Refusal exchangeItem(DataEngine& i, const Lot& base, int quality) {
  if (Refusal why = whyNotExchange(i, base, quality)) return why;
  const Value given = getExchangeEstimate(i, base, quality), taken = rateOf(i, base, quality).taken;
  // Only full sets are spent: of 7 at 3 for 1, 7 / 3 * 3 = 6 go and 1 stays.
  i.goods.spend({{*base.good, base.id, base.amount / taken * taken}}, "exchangeItem",
                [&] { i.goods.inc(*base.good, inQuality(base, quality), given, "exchangeItem"); });
  return {};
}
