/*
 * Turns a score into goods by the settings' ratios, caps them by palace level and then derives the
 * number of chests from the money. The money is therefore kept aside while the rows are gone
 * through.
 */
#include "core/CityRewards.h"

#include "core/ByLevel.h"

std::vector<Lot> cityRankRewards(FieldView settings, Value score, Value palaceLv) {
  struct Row {
    const Good* good;
    std::string_view ratio, most;  // hundredths for each point; without `most` there is no limit
  };
  static constexpr Row kRows[] = {{&good::money, "moneyValueRatio", "MaxValue"},
                                  {&good::material, "materialValueRatio", "MaxValue"},
                                  {&good::timeSand, "tsValueRatio", "MaxTS"},
                                  {&good::civilizationRes, "civResValueRatio", ""}};
  // Keys join palace and name: level 5 reads "th5MaxValue", and level 0 reads "th1MaxValue".
  const std::string palace = "th" + std::to_string(std::max<Value>(1, palaceLv));
  auto ofPalace = [&](std::string_view name) { return settings[palace + std::string(name)].GetNumber(); };
  std::vector<Lot> rewards;
  Value money = 0;
  for (const Row& row : kRows) {
    Value ratio = settings[row.ratio].GetNumber();
    if (ratio == 0) continue;
    // The ratio is in hundredths: 250 points at a ratio of 30 give 75.
    Value amount = roundEven(static_cast<double>(score) * static_cast<double>(ratio) / 100);
    if (!row.most.empty()) amount = std::min(amount, ofPalace(row.most));
    if (row.good == &good::money) money = amount;
    rewards.push_back({row.good, "", amount});
  }
  double boxes = safeDivide(static_cast<double>(money), static_cast<double>(ofPalace("BoxValue")));
  // Counts with the money after its cap: 130 at a box value of 50 is 2.6, so 3 chests. Too little
  // money for one still gives 1, but a score of 0 gives none.
  rewards.push_back({&good::chest, "", score > 0 ? std::max<Value>(1, roundEven(boxes)) : 0});
  return rewards;
}
