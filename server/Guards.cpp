/*
 * Makes up the guards' armies and finds a nation's neighbours, both from the tables handed to the
 * constructor. The capitals table leads from a nation to its city, and the cities table from there
 * to its place and name. Nothing is stored here, so each call works from the tables as they are.
 */
#include "server/Guards.h"

#include <ranges>

#include "combat/Offer.h"
#include "core/Cities.h"

namespace {
constexpr std::string_view kEmblem = "bro22";
}

// Measures from capital to capital and leaves out the nation itself. With fewer than three others,
// all of them are returned.
std::vector<std::string> Guards::neighbours(std::string_view nation) const {
  constexpr size_t kNeighbours = 3;
  FieldView here = cities_[capitals_[nation].str()];
  std::vector<std::pair<float, std::string>> others;
  for (auto [other, capital] : capitals_) {
    FieldView there = cities_[capital.str()];
    if (other != nation)
      others.emplace_back(Cities::getDistance(here["la"].GetNumber(), here["lo"].GetNumber(),
                                              there["la"].GetNumber(), there["lo"].GetNumber()),
                          other);
  }
  // Pairs sort by distance first and then by name, so equal distances still give a fixed order.
  std::ranges::sort(others);
  std::vector<std::string> nearest;
  for (auto& [distance, other] : others | std::views::take(kNeighbours)) nearest.push_back(std::move(other));
  return nearest;
}

// The leader is the first of the nation's names. Without one, the guard of Bern is led by
// "Governor of Bern", and governorOf is set as well, so that a game can tell this made title from
// a real name.
BSONObject Guards::army(const std::string& nation) const {
  const std::string city = capitals_[nation].str(), capital = cities_[city]["na"].text();
  const std::string leader = names_[nation][0].text();
  // Games write "Guard of Bern" in their own languages: `guardOf` and `governorOf` tell of which city.
  BSONObject data{{"nation", nation},
                  {"username", leader.empty() ? "Governor of " + capital : leader},
                  {"brotherhood", BSONObject{{"brotherhoodNation", nation},
                                             {"brotherhoodName", "Guard of " + capital},
                                             {"brotherhoodIcon", kEmblem},
                                             {"guardOf", city}}}};
  if (leader.empty()) data["governorOf"] = city;
  // The prefix marks the id as a made opponent's, and the ubid is one that isGuard recognises.
  return {{"id", std::string(kMadeOpponent) + nation}, {"ubid", ubid(nation)}, {"data", data}};
}
