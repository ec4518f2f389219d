/*
 * Adds up the cities of an arena by player, brotherhood or nation, and ranks the sums.
 */
#include "worldmap/ArenaShares.h"

std::map<std::string, ArenaShare> arenaShares(FieldView arena, ShareOf kind) {
  std::map<std::string, ArenaShare> shares;
  for (FieldView city : arena["cities"]) {
    FieldView owner = city["ownerInfo"];
    // A city without a player counts for nobody, even when nations are compared. An owner without
    // a brotherhood is left out further down.
    if (owner["uuid"].text().empty()) continue;
    std::string who = owner[kind == ShareOf::player        ? "uuid"
                            : kind == ShareOf::brotherhood ? "ubid"
                                                           : "nation"]
                          .text();
    if (who.empty()) continue;
    ArenaShare& share = shares[who];
    // The last city counted provides the owner that stands for the whole group.
    share.owner = owner;
    ++share.places;
    share.points += city["points"].GetNumber();
  }
  return shares;
}

std::vector<ArenaShare> arenaRanking(FieldView arena, ShareOf kind) {
  std::vector<ArenaShare> all;
  for (const auto& [who, share] : arenaShares(arena, kind)) all.push_back(share);
  // Points decide first, then the number of places. Equal shares stay in the order of their keys,
  // which the map gave them.
  std::ranges::stable_sort(all, std::greater(),
                           [](const ArenaShare& share) { return std::pair(share.points, share.places); });
  return all;
}
