/*
 * Works out what scrolls cost to activate or craft and what scrolls and items sell for. An
 * activation's cost starts from the scroll's power, which picks a row of kScrollQualities; that
 * row scales the copies, items, money and time sand named in the scroll's table row, and the payer
 * scales them again. Crafting shares the same helpers with a factor of one. An entry that can't be
 * resolved is added as Cost::unknown instead of being left out, so that a gap in the tables
 * doesn't make the price lower.
 */
#include "core/ScrollPrices.h"

#include "core/ScrollKind.h"
#include "core/ScrollPower.h"

namespace {

using Levels = std::array<Good, 4>;  // from the second one on

// Level n + 2 sits at index n. Each copy keeps the rest of the first good but gets its own path
// and level, and drops its reward and reduce.
Levels levelsOf(const Good& first, const std::array<std::string_view, 4>& paths) {
  Levels levels;
  levels.fill(first);
  for (size_t n = 0; n < levels.size(); ++n) {
    levels[n].path = paths[n];
    levels[n].level = static_cast<int>(n) + 2;
    levels[n].reward = Good::Reward::none;
    levels[n].reduce = {};
  }
  return levels;
}

// What the table names, but nobody has heard of, can't be paid.
void add(Cost& cost, const Good& good, const std::string& id, int amount) {
  cost.add({good, id, id.empty() ? Cost::unknown : amount});
}
void addComponents(Cost& cost, FieldView tables, FieldView row, const ScrollPayer& payer, int copies) {
  for (const char* part : {"com1", "com2"})
    add(cost, *payer.scroll, scrollNamed(tables, row[part]), copies * payer.times);
}
void addResources(Cost& cost, FieldView row, const ScrollPayer& payer, int factor) {
  // A missing price becomes unknown, not zero, which would make it free.
  auto price = [&](FieldView base) {
    return base ? safeMultiply(base.GetNumber(), factor * payer.times) : Cost::unknown;
  };
  cost.add({*payer.money, price(row["money"])});
  cost.add({*payer.timeSand, price(row["timeSand"])});
}

}  // namespace

constinit const ScrollPayer kPlayerPays{&good::scroll, &good::item, &good::money, &good::timeSand};
// In the third quality a player pays 10 copies, 6 of each item and 9 times the base money; a
// brotherhood pays 50, 30 and 45 times.
constinit const ScrollPayer kBrotherhoodPays{&good::broScroll, &good::broItem, &good::broMoney,
                                             &good::broTimeSand, 5};

// The level must be 1 to 5: level 2 reads index 0, and a level outside the range makes at() throw.
const Good& copiesOf(std::string_view scroll, int level) {
  static const auto kScrolls = levelsOf(
      good::scroll, {"scrolls.#.lv2Count", "scrolls.#.lv3Count", "scrolls.#.lv4Count", "scrolls.#.lv5Count"});
  static const auto kCompoundScrolls =
      levelsOf(good::compoundScroll, {"compoundScrolls.#.lv2Count", "compoundScrolls.#.lv3Count",
                                      "compoundScrolls.#.lv4Count", "compoundScrolls.#.lv5Count"});
  if (level == 1) return isCompound(scroll) ? good::compoundScroll : good::scroll;
  return (isCompound(scroll) ? kCompoundScrolls : kScrolls).at(static_cast<size_t>(level) - 2);
}

Cost activationCost(FieldView player, std::string_view scroll) {
  Value power = player[scrollKindOf(scroll).section][scroll]["power"].GetNumber();
  return activationCost(player, scroll, power, kPlayerPays);
}

// A compound scroll is paid for with copies of its two components, a plain one with copies of
// itself.
Cost activationCost(FieldView tables, std::string_view scroll, Value power, const ScrollPayer& payer) {
  FieldView row = tables[scrollKindOf(scroll).table][scroll];
  const ScrollQuality& quality = qualityOf(power);
  Cost cost;
  isCompound(scroll) ? addComponents(cost, tables, row, payer, quality.copies)
                     : cost.add({*payer.scroll, scroll, quality.copies * payer.times});
  for (const char* part : {"part1", "part2"})
    add(cost, *payer.item, itemNamed(tables, row[part]), quality.items * payer.times);
  addResources(cost, row, payer, quality.factor);
  return cost;
}

Cost craftingCost(FieldView player, std::string_view scroll) {
  FieldView row = player["CompoundScrolls"][scroll];
  Cost cost;
  addComponents(cost, player, row, kPlayerPays, 1);
  addResources(cost, row, kPlayerPays, 1);
  return cost;
}

// Ids in the items table are priced by palace level, where a level below 1 counts as 1, and the
// rest as scrolls. Each scroll level doubles the price, after the fraction is cut: a ratio of 25
// and money of 150 give 37, so level 3 brings 148. The level must be at least 1, because it sets
// the shift.
Value sellPrice(FieldView player, std::string_view id, int level) {
  FieldView settings = player["gameSettings"];
  if (player["items"].HasField(id))
    return safeMultiply(settings["itemSellBase"].GetNumber(),
                        std::max<Value>(1, player["buildings"]["palaceLv"].GetNumber()));
  float part = static_cast<float>(settings["scrollSellRatio"].GetNumber()) / 100;
  Value money = player[scrollKindOf(id).table][id]["money"].GetNumber();
  return safeMultiply(truncWhole(part * static_cast<float>(money)), Value{1} << (level - 1));
}
