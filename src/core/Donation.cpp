/*
 * Checks what players donate, turns it from the form of a request into lots and back, and works
 * out its worth in coins. One table of rows drives this: a row ties a good to its list in the
 * request and to its factor in the settings. What `readDonation` returns has passed `isDonatable`,
 * so each lot has a row and more than nothing in it.
 */
#include "core/Donation.h"

#include "core/ScrollKind.h"

namespace {

struct Row {
  const Good* good;
  std::string_view list, name, factor;  // in the request; what one is worth, in the settings
};
// An empty name means that the request names the thing by its id. Both kinds of scroll share one
// factor.
constexpr Row kRows[] = {{&good::money, "resource", "money", "moneyMulti"},
                         {&good::material, "resource", "material", "materialMulti"},
                         {&good::civilizationRes, "resource", "civilizationRes", "civResMulti"},
                         {&good::timeSand, "resource", "timeSand", "timeSandMulti"},
                         {&good::scroll, "scroll", "", "scrollMulti"},
                         {&good::compoundScroll, "compoundScroll", "", "scrollMulti"},
                         {&good::item, "item", "", "itemMulti"}};

const Row* rowOf(const Good* good) {
  auto found = std::ranges::find(kRows, good, &Row::good);
  return found == std::end(kRows) ? nullptr : found;
}

// Rounds to the nearest, halves to the even side: 5 / 2 gives 2, 7 / 2 gives 4. The rest is held
// against what is missing to the divisor, since doubling it could overflow. The divisor has to be
// positive, the number not negative.
Value halfEven(Value number, Value divisor) {
  Value whole = number / divisor, rest = number % divisor, other = divisor - rest;
  return whole + (rest > other || (rest == other && whole % 2 == 1));
}

}  // namespace

bool isDonatable(FieldView tables, const Lot& lot) {
  const Row* row = rowOf(lot.good);
  if (!row) return false;
  if (!row->name.empty()) return lot.id.empty();
  if (lot.good == &good::item) return tables["items"].HasField(lot.id);
  if ((lot.good == &good::compoundScroll) != isCompound(lot.id)) return false;
  FieldView unit = tables[scrollKindOf(lot.id).table][lot.id]["unlockUnit"];
  return unit && unit != "null";
}

BSONObject donationInfo(const std::vector<Lot>& goods) {
  BSONObject info;
  for (const Row& row : kRows) {
    // The resource list comes up four times; AddField leaves the one that is there, so the zeros
    // set before stay.
    info.AddField(row.list, BSONObject::obj());
    if (!row.name.empty()) info[row.list][row.name] = 0;
  }
  for (const Lot& lot : goods)
    if (const Row* row = rowOf(lot.good); row && lot.amount != 0)
      info[row->list][row->name.empty() ? std::string_view(lot.id) : row->name] = lot.amount;
  return info;
}

std::optional<std::vector<Lot>> readDonation(FieldView tables, FieldView info) {
  std::vector<Lot> goods;
  for (const char* list : {"resource", "scroll", "compoundScroll", "item"}) {
    for (auto [name, amount] : info[list]) {
      auto row = std::ranges::find_if(
          kRows, [&](const Row& one) { return one.list == list && (one.name.empty() || one.name == name); });
      if (row == std::end(kRows)) return {};
      Lot lot{row->good, row->name.empty() ? name : "", amount.GetNumber()};
      // One bad entry refuses the whole request, while a zero is checked and then left out.
      if (!amount.IsNumber() || lot.amount < 0 || !isDonatable(tables, lot)) return {};
      if (lot.amount > 0) goods.push_back(std::move(lot));
    }
  }
  return goods;
}

Value donationCoins(FieldView broControl, const std::vector<Lot>& goods) {
  Value points = 0, perCoin = broControl["donationPerCoin"].GetNumber();
  for (const Lot& lot : goods)
    if (const Row* row = rowOf(lot.good))
      points = safeAdd(points, safeMultiply(lot.amount, broControl[row->factor].GetNumber()));
  // Rounded once, over the sum: at 10 points for a coin, two lots worth 4 each make 1 coin, where
  // each alone would give 0.
  return perCoin > 0 && points > 0 ? halfEven(points, perCoin) : 0;
}
