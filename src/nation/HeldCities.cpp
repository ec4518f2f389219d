/*
 * Brings the player's stored data in line with a fresh list of the cities he holds, and works out
 * which nations are at war. WarNews calls both functions for each successful answer, so
 * updateHeldCities compares before it saves or syncs, and an unchanged list causes neither.
 */
#include "nation/HeldCities.h"

#include "core/ByLevel.h"
#include "core/Cities.h"
#include "core/NationBonuses.h"
#include "core/Opponents.h"
#include "core/Sync.h"
#include "nation/CityLists.h"
#include "storage/Database.h"

namespace {

// Those of the highest rank first, and the largest of them.
BSONObject inOrder(FieldView held, FieldView cityData) {
  std::vector<std::string> ids;
  for (auto [id, city] : held) ids.push_back(id);
  // Pairs compare by their first number, then by the second: (2, 5), (3, 1), (2, 9) become (3, 1),
  // (2, 9), (2, 5). Equal pairs keep their order in held.
  std::ranges::stable_sort(ids, std::greater(), [&](const std::string& id) {
    return std::pair(cityData[id]["st2"].GetNumber(), cityData[id]["st"].GetNumber());
  });
  BSONObject ordered = BSONObject::arr();
  for (const std::string& id : ids) ordered.Add(id);
  return ordered;
}

}  // namespace

void updateHeldCities(DataEngine& i, FieldView held) {
  Field cache = i.d.db["citiesCache"], king = i.d.db["playerInfo"]["king"];
  BSONObject occupied = inOrder(held, i.cities.cityData);
  if (cache && cache["occupied"] != occupied) {
    cache["occupied"] = occupied;
    saveCityLists(i);
  }
  if (!king) return;

  king.AddField("occupiedCitiesData", DataTree::obj());
  Field loots = king["occupiedCitiesData"];
  const BSONObject before = loots;
  for (auto [id, city] : held) {
    // The same time means the same occupation, so what is left to loot stays as it is. A new
    // occupyTime3 fills it up again.
    if (FieldView loot = loots[id]; loot && loot["resetTime"] == city["occupyTime3"].GetNumber()) continue;
    FieldView config =
        byLevel(i.d.db["gameSettings"]["kingLootConfig"], "star", i.cities.cityData[id]["st"].GetNumber());
    loots[id] = BSONObject{{"lootLeft", config["maxLoot"].GetNumber()},
                           {"resetTime", city["occupyTime3"].GetNumber()},
                           {"countdown", 0}};
  }
  // Collected first and removed afterwards, so that no loop walks over a tree while it shrinks.
  std::vector<std::string> lost;
  for (auto [id, loot] : FieldView(loots))
    if (!held.HasField(id)) lost.push_back(id);
  for (const std::string& id : lost) loots.RemoveField(id);
  if (loots != before) i.sync.setKingData();
}

void updateNationWars(DataEngine& i) {
  XSONObject atWar = XSONObject::obj();
  for (const std::string& nation :
       nationsAtWar(i.d.db["playerInfo"]["nation"].str(), i.cities.countryCapitalMap, i.cities.cityXSON()))
    atWar[nation] = true;
  i.opponents.nationWarStatus = std::move(atWar);
}
