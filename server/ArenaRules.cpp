/*
 * Turns the tables and the state of an arena into points, bonuses, distances, round times and
 * rankings. Nothing is kept between calls or changed in the arena, so each result is as fresh as
 * the arena passed in. The bonus of a player builds on the ranking: his index there picks the
 * position whose percentages he gets. Both go by who holds a place, not by who merely stands
 * there.
 */
#include "server/ArenaRules.h"

#include "core/PositionBonus.h"

Value ArenaRules::pointsOf(std::string_view place) const {
  if (isRally(place)) return 0;
  return place == kThrone ? 40 : 1;
}

Value ArenaRules::buffOf(std::string_view place) const {
  std::string type = places()[place]["buffType"].str();
  if (type == "speed") return 50;
  return type == "atk" || type == "hp" ? 10 : 0;
}

double ArenaRules::distance(std::string_view from, std::string_view to) const {
  FieldView a = places()[from], b = places()[to];
  return std::hypot(static_cast<double>(a["x"].GetNumber() - b["x"].GetNumber()),
                    static_cast<double>(a["y"].GetNumber() - b["y"].GetNumber()));
}

// An own nation goes first, then the list in `unionKey`, where "A:B" gives A and B. Only if both
// are empty do all nations with names count.
std::vector<std::string> ArenaRules::nations() const {
  if (std::string own = row["nationAB"].str(); !own.empty()) return {own};
  std::vector<std::string> all;
  std::istringstream both(row["unionKey"].str());
  for (std::string nation; std::getline(both, nation, ':');) all.push_back(nation);
  if (all.empty())
    for (auto [nation, ofNation] : names) all.push_back(nation);
  return all;
}

// At least an hour, so that `roundStart` never divides by 0 and the bounds in `open` stay in
// order.
int64_t ArenaRules::every() const { return std::max<int64_t>(1, row["everyHours"].GetNumber()) * kHour; }
int64_t ArenaRules::open() const {
  return std::clamp<int64_t>(row["openHours"].GetNumber() * kHour, kHour, every());
}
// Rounds begin at multiples of their length: with 6 hours, a time of 15 hours belongs to the round
// from 12.
int64_t ArenaRules::roundStart(int64_t time) const { return time - time % every(); }

std::vector<Standing> standings(const RTSArena& arena, const ArenaRules& rules, std::string_view nation) {
  std::map<std::string, Standing> holders;
  for (const auto& [id, place] : arena.places) {
    if (place.holder.empty()) continue;
    if (!nation.empty() && arena.player(place.holder)["playerInfo"]["nation"] != nation) continue;
    Standing& holder = holders[place.holder];
    holder.player = place.holder;
    holder.points += rules.pointsOf(id);
  }
  // A second pass, as all holders must be known first. It adds troops wherever a holder stands,
  // also at places he doesn't hold; attackers and marches don't count.
  for (const auto& [id, place] : arena.places)
    for (const RTSArena::Force& force : place.standing)
      if (auto holder = holders.find(force.player); holder != holders.end())
        holder->second.worth = safeAdd(holder->second.worth, arena.worth(force));
  std::vector<Standing> all;
  for (auto& [id, holder] : holders) all.push_back(std::move(holder));
  // Equal ones stay in the order of their ids, which the map gave them.
  std::ranges::stable_sort(all, std::greater(),
                           [](const Standing& one) { return std::pair(one.points, one.worth); });
  return all;
}

ArenaBonus bonusOf(const RTSArena& arena, const ArenaRules& rules, const std::string& player) {
  ArenaBonus bonus;
  for (const auto& [id, place] : arena.places) {
    if (place.holder != player) continue;
    std::string type = rules.places()[id]["buffType"].str();
    if (type == "atk") bonus.atk += rules.buffOf(id);
    if (type == "hp") bonus.hp += rules.buffOf(id);
    if (type == "speed") bonus.speed += rules.buffOf(id);
  }
  // He can stand under the world's throne and under that of his nation, and both count.
  for (const std::string& throne :
       std::set{std::string(), arena.player(player)["playerInfo"]["nation"].str()}) {
    std::vector<Standing> all = standings(arena, rules, throne);
    auto own = std::ranges::find(all, player, &Standing::player);
    if (own == all.end()) continue;
    FieldView position = rules.gameSettings["RTSPositions"][own - all.begin()];
    bonus.atk += positionBonus(position, "atk");
    bonus.hp += positionBonus(position, "hp");
    bonus.money += positionBonus(position, "money");
    bonus.material += positionBonus(position, "material");
  }
  return bonus;
}
