#include "core/ScrollPrices.h"

#include "core/ScrollKind.h"
#include "core/ScrollPower.h"

namespace {

using Levels = std::array<Good, 4>;  // from the second one on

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
void addComponents(Cost& cost, FieldView player, FieldView row, int copies) {
  for (const char* part : {"com1", "com2"}) add(cost, good::scroll, scrollNamed(player, row[part]), copies);
}
void addResources(Cost& cost, FieldView row, int factor) {
  auto price = [&](FieldView base) { return base ? safeMultiply(base.GetNumber(), factor) : Cost::unknown; };
  cost.add({good::money, price(row["money"])});
  cost.add({good::timeSand, price(row["timeSand"])});
}

}  // namespace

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
  const ScrollKind& kind = scrollKindOf(scroll);
  FieldView row = player[kind.table][scroll];
  const ScrollQuality& quality = qualityOf(player[kind.section][scroll]["power"].GetNumber());
  Cost cost;
  isCompound(scroll) ? addComponents(cost, player, row, quality.copies)
                     : cost.add({good::scroll, scroll, quality.copies});
  for (const char* part : {"part1", "part2"})
    add(cost, good::item, itemNamed(player, row[part]), quality.items);
  addResources(cost, row, quality.factor);
  return cost;
}

Cost craftingCost(FieldView player, std::string_view scroll) {
  FieldView row = player["CompoundScrolls"][scroll];
  Cost cost;
  addComponents(cost, player, row, 1);
  addResources(cost, row, 1);
  return cost;
}

Value sellPrice(FieldView player, std::string_view id, int level) {
  FieldView settings = player["gameSettings"];
  if (player["items"].HasField(id))
    return safeMultiply(settings["itemSellBase"].GetNumber(),
                        std::max<Value>(1, player["buildings"]["palaceLv"].GetNumber()));
  float part = static_cast<float>(settings["scrollSellRatio"].GetNumber()) / 100;
  Value money = player[scrollKindOf(id).table][id]["money"].GetNumber();
  return safeMultiply(truncWhole(part * static_cast<float>(money)), Value{1} << (level - 1));
}
