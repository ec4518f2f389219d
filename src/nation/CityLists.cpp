/*
 * Answers which cities belong to a list and keeps the player's favourites. A request goes through
 * find, which picks the ids from the cache, the settings or the city data, and then through
 * warsFirst, which drops unknown ids and moves cities at war to the front. The favourites live
 * twice in "citiesCache", as a list and as a lookup by id, and both must change together. Changes
 * there reach the local store through saveCityLists.
 */
#include "nation/CityLists.h"

#include "core/Cities.h"
#include "nation/Deployment.h"
#include "storage/Database.h"

namespace {

using Ids = std::vector<std::string>;

Ids elements(FieldView ids) {
  Ids all;
  for (FieldView id : ids) all.push_back(id.str());
  return all;
}

Ids majorCities(const DataEngine& i, const std::function<bool(FieldView city)>& wanted) {
  Ids all;
  for (auto [id, city] : FieldView(i.cities.cityData))
    if (Cities::isMajor(city) && wanted(city)) all.push_back(id);
  return all;
}

// A square around the player is cut out first, then sorted by distance. With the player at
// latitude 4800, a city at 6300 is still in and one at 6301 is out.
Ids nearbyCities(const DataEngine& i) {
  constexpr Value kMostApart = 1500;  // hundredths of a degree
  constexpr size_t kMost = 100;
  FieldView here = i.d.db["playerInfo"]["location"];
  Value latitude = here["latitude"].GetNumber(), longitude = here["longitude"].GetNumber();
  Ids near = majorCities(i, [&](FieldView city) {
    return std::abs(city["la"].GetNumber() - latitude) <= kMostApart &&
           std::abs(city["lo"].GetNumber() - longitude) <= kMostApart;
  });
  std::ranges::stable_sort(near, {}, [&](const std::string& id) { return getCityDeployDistance(i, id); });
  // Cutting must come after sorting, or nearer cities could be lost in favour of farther ones.
  if (near.size() > kMost) near.resize(kMost);
  return near;
}

Ids foreignCities(const DataEngine& i) {
  std::string own = i.d.db["playerInfo"]["nation"].str();
  Ids all = majorCities(i, [&](FieldView city) { return city["co"] != own; });
  // A city without "pu2" gets the largest possible number and so goes to the end. Equal ones keep
  // the order of the city data.
  std::ranges::stable_sort(all, {}, [&](const std::string& id) {
    return i.cities.cityXSON()[id]["pu2"].GetNumber(std::numeric_limits<Value>::max());
  });
  return all;
}

Ids find(const DataEngine& i, CityList list, std::string_view nation) {
  FieldView cache = i.d.db["citiesCache"];
  switch (list) {
    case CityList::occupied:
      return elements(cache["occupied"]);
    case CityList::nearby:
      return nearbyCities(i);
    case CityList::special: {
      Ids all;
      for (auto [id, city] : i.d.db["gameSettings"]["worldWarSettings"]["specialCityList"]) all.push_back(id);
      return all;
    }
    case CityList::favoriate:
      return elements(cache["favList"]);
    case CityList::nation:
      return elements(FieldView(i.cities.countryCityMap)[nation]);
    case CityList::major:
      return foreignCities(i);
  }
  return {};
}

}  // namespace

Ids listCities(const DataEngine& i, CityList list, std::string_view nation) {
  return warsFirst(i, find(i, list, nation));
}

// Ids without city data go first, so that isCityAtWar is asked about known cities only. The
// partition is stable: of a, b, c, d with b and d at war comes b, d, a, c, which keeps the sorting
// done in find.
Ids warsFirst(const DataEngine& i, Ids cities) {
  std::erase_if(cities, [&](const std::string& id) { return !i.cities.cityData[id]; });
  std::ranges::stable_partition(cities, [&](const std::string& id) { return isCityAtWar(i, id); });
  return cities;
}

bool isCityFavoriate(const DataEngine& i, std::string_view city) {
  return i.d.db["citiesCache"]["fav"].HasField(city);
}

// A city that is already chosen gives true even when the list is full, so the limit matters for
// new ones only: with ten in the list an eleventh gives false and nothing is changed or saved.
bool addCityToFavoriate(DataEngine& i, std::string_view city) {
  if (isCityFavoriate(i, city)) return true;
  Field cache = i.d.db["citiesCache"];
  if (cache["favList"].Count() >= kMostFavourites) return false;
  cache["favList"].Add(city);
  cache["fav"][city] = 1;
  saveCityLists(i);
  return true;
}

void deleteCityFromFavoriate(DataEngine& i, std::string_view city) {
  if (!isCityFavoriate(i, city)) return;
  Field cache = i.d.db["citiesCache"];
  // The list and the lookup are cleared together, or isCityFavoriate would contradict what the
  // list shows.
  cache["favList"].Remove(city);
  cache["fav"].RemoveField(city);
  saveCityLists(i);
}

void saveCityLists(DataEngine& i) {
  // The mark has to be set before the sync.
  i.d.db.setWritable("citiesCache", true);
  i.d.syncLocalDB();
}
