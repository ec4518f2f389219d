// Players that the server makes, so that an arena is never empty.
#include <ranges>

#include "combat/Offer.h"
#include "server/ArenaGame.h"
#include "server/MadeOpponents.h"

namespace {

// The ids end in 1 to 40, whatever the nations: these are players in one arena, not for each
// nation.
constexpr int kPlayers = 40;
constexpr Value kLeastWorth = 5'000, kMostWorth = 3'000'000;  // of the armies with which they come

// The stronger he is, the more types he has, and in the later phases.
BSONObject unitsFor(const ArenaRules& rules, double strength) {
  BSONObject units = rules.newUnits;
  for (size_t type = 0; type < kUnitTypes.size(); ++type) {
    if (static_cast<double>(type) > strength * static_cast<double>(kUnitTypes.size())) break;
    // Of a type with 4 phases, strength 0.5 gives phase 1 + 2 = 3. The minimum keeps it at 4 even
    // for strength 1, where the sum would be 5 and name a phase that isn't there.
    auto phases = std::ranges::count(kUnits, kUnitTypes[type], &Unit::type);
    Value phase = std::min<Value>(phases, 1 + static_cast<Value>(strength * static_cast<double>(phases)));
    units[kUnitTypes[type]].Merge(rules.unitTable[findUnit(kUnitTypes[type], phase)->name]);
  }
  return units;
}

}  // namespace

void ArenaGame::addMadePlayers() {
  const std::vector<std::string> nations = rules_.nations();
  // Nations take turns, and `number` counts within a nation: with 2 nations, n = 5 gives the
  // second nation and number 2. Without nations nobody is made, which also keeps the divisions
  // below from meeting 0.
  for (int n = 0; n < kPlayers && !nations.empty(); ++n) {
    const std::string &nation = nations[static_cast<size_t>(n) % nations.size()],
                      id = std::string(kMadeOpponent) + std::to_string(n + 1);
    int number = n / static_cast<int>(nations.size());
    FieldView notices = rules_.notices[nation];
    std::string memo = notices.Count() > 0 ? notices[number % notices.Count()].text() : "";
    BSONObject info{{"uuid", id},
                    {"username", madeName(rules_.names[nation], number)},
                    {"nation", nation},
                    {"memo", memo}};
    arena_.fighters[id] = {.player = {{"playerInfo", info}}, .isMade = true};
  }
}

void ArenaGame::takeTurn(const std::string& player) {
  Random random = arena_.draw();
  // Set before he acts, so he has a next turn even if nothing comes of this one. Who has troops
  // but marches or fights lets the turn pass.
  arena_.fighters.at(player).turn = arena_.time + random.between(5 * kMinute, 10 * kMinute);
  if (!arena_.hasTroops(player))
    returnArmed(player, random);
  else if (std::string place = standsAt(player); !place.empty())
    attackNearby(player, place, random);
}

void ArenaGame::returnArmed(const std::string& player, Random& random) {
  std::vector<std::string> rallies;
  for (const auto& [id, place] : arena_.places)
    if (isRally(id)) rallies.push_back(id);
  if (rallies.empty()) return;
  double strength = random.fraction();
  // Even steps in strength multiply the worth: 0 gives 5,000, 0.5 about 122,000 and 1 gives
  // 3,000,000.
  Value worth = roundEven(kLeastWorth * std::pow(kMostWorth / kLeastWorth, strength));
  BSONObject units = makeArmy(random, unitsFor(rules_, strength), worth);
  Troops troops{};
  for (std::string_view type : kUnitTypes) troops[type] = units[type]["own"].GetNumber();
  // A force has only counts, so the units with their phases have to be in his record before the
  // troops arrive.
  Field(arena_.fighters.at(player).player)["units"] = units;
  arrive(random.oneOf(rallies), {player, troops});
}

std::string ArenaGame::standsAt(const std::string& player) const {
  for (const auto& [id, place] : arena_.places)
    if (std::ranges::find(place.standing, player, &Force::player) != place.standing.end())
      return isFighting(id, player) ? "" : id;
  return {};
}

Value ArenaGame::worthAt(const Place& place) const {
  Value worth = 0;
  for (const Force& force : place.standing) worth = safeAdd(worth, arena_.worth(force));
  return worth;
}

// One of the three nearest places that are free, or that he can hope to win. Who is much weaker than he is left alone,
// unless a handful guards a place.
void ArenaGame::attackNearby(const std::string& player, const std::string& from, Random& random) {
  constexpr size_t kNearest = 3;
  const Troops troops = troopsAt(from, player);
  const Value own = arena_.worth({player, troops});
  std::vector<std::pair<double, std::string>> found;
  for (const auto& [id, place] : arena_.places) {
    if (isRally(id) || id == from) continue;
    Value theirs = worthAt(place);
    // With an own worth of 100,000 he goes for places worth 50,000 to 100,000 or below 5,000, and
    // leaves 5,000 to 49,999 alone.
    if (place.holder.empty() || (theirs <= own && (theirs >= own / 2 || theirs < kLeastWorth)))
      found.emplace_back(rules_.distance(from, id), id);
  }
  // By distance, then by id, so that places equally far away keep a fixed order and the same draw
  // picks the same one.
  std::ranges::sort(found);
  if (found.empty()) return;
  auto choice = random.below(std::ssize(found | std::views::take(kNearest)));
  deploy({player, from, found[static_cast<size_t>(choice)].second, std::string(kNormalChannel), troops});
}
