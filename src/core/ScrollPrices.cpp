#include "core/ScrollPrices.h"

#include "core/ScrollKind.h"
#include "core/ScrollPower.h"

namespace {

constexpr size_t kLevels = 5;

std::array<Good, kLevels> levelsOf(const Good& first,
                                   const std::array<std::string_view, kLevels - 1>& paths) {
  std::array<Good, kLevels> levels;
  levels.fill(first);
  for (size_t n = 1; n < kLevels; ++n) {
    levels[n].path = paths[n - 1];
    levels[n].reward = Good::Reward::none;
    levels[n].reduce = {};
  }
  return levels;
}

}  // namespace

const Good& copiesOf(std::string_view scroll, int level) {
  static const auto kScrolls = levelsOf(
      good::scroll, {"scrolls.#.lv2Count", "scrolls.#.lv3Count", "scrolls.#.lv4Count", "scrolls.#.lv5Count"});
  static const auto kCompoundScrolls =
      levelsOf(good::compoundScroll, {"compoundScrolls.#.lv2Count", "compoundScrolls.#.lv3Count",
                                      "compoundScrolls.#.lv4Count", "compoundScrolls.#.lv5Count"});
  return (isCompound(scroll) ? kCompoundScrolls : kScrolls).at(static_cast<size_t>(level) - 1);
}

Cost activationCost(FieldView player, std::string_view scroll) {
  const ScrollKind& kind = scrollKindOf(scroll);
  FieldView row = player[kind.table][scroll];
  const ScrollQuality& quality = qualityOf(player[kind.section][scroll]["power"].GetNumber());
  Cost cost;
  auto add = [&](const Good& good, const std::string& id, int amount) {
    cost.add({good, id, id.empty() ? Cost::unknown : amount});
  };
  if (isCompound(scroll)) {
    for (const char* part : {"com1", "com2"})
      add(good::scroll, scrollNamed(player, row[part]), quality.copies);
  } else {
    add(good::scroll, std::string(scroll), quality.copies);
  }
  for (const char* part : {"part1", "part2"}) add(good::item, itemNamed(player, row[part]), quality.items);
  auto price = [&](FieldView base) {
    return base ? safeMultiply(base.GetNumber(), quality.factor) : Cost::unknown;
  };
  cost.add({good::money, price(row["money"])});
  cost.add({good::timeSand, price(row["timeSand"])});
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
