/*
 * Finds a mission's prize from constants whose names are the kind's prefix and a range of places.
 */
#include "core/MissionKind.h"

// The last ratio holds for all later runs: 2 gives 1.5, 5 and 9 both give 3. A negative number
// gives 0.
double getMissionRewardRatio(Value funcNum) {
  constexpr std::array kRatios{1.0, 1.0, 1.5, 2.0, 2.5, 3.0};
  if (funcNum < 0) return 0;
  return kRatios[static_cast<size_t>(std::min<Value>(funcNum, std::ssize(kRatios) - 1))];
}

std::vector<Lot> getMissionPrize(const MissionKind& kind, FieldView constControl, Value place,
                                 Value funcNum) {
  static constexpr std::pair<Value, std::string_view> kPlaces[] = {
      {1, "1ST"}, {2, "2ND"}, {3, "3RD"}, {10, "4_10"}, {50, "11_50"}, {100, "51_100"}};
  auto constant = [&](std::string_view name) { return constControl[std::string(kind.prizes).append(name)]; };
  // The first row whose limit is not below the place: 7 falls under 10, so "4_10".
  auto row = std::ranges::find_if(kPlaces, [&](auto& one) { return place <= one.first; });
  if (place < 1 || row == std::end(kPlaces) || !constant(row->second)) return {};
  Value amount =
      roundEven(static_cast<double>(constant(row->second).GetNumber()) * getMissionRewardRatio(funcNum));
  std::vector<Lot> prize;
  // Up to three goods, each in the full amount; unknown names are left out.
  for (const char* name : {"REWARD", "REWARD1", "REWARD2"})
    if (const Good* good = findGood(constant(name).str())) prize.push_back({good, "", amount});
  return prize;
}
