/*
 * Holds the static tables of cities and nations beside the server's changing records of the world
 * war, joined by city id. The tables come once through set, which also turns the capitals around.
 * Later answers go through take, which merges them into one table of known cities and then raises
 * `told`. outdated compares both sides to find what should be asked for again, and
 * calcPlayerNation needs the static table alone.
 */
#include "core/Cities.h"

#include <numbers>

#include "storage/LngManager.h"

void Cities::set(DataFiles files) {
  cityData = std::move(files.citiesHash);
  countryCityMap = std::move(files.countryCityMap);
  countryCapitalMap = std::move(files.countryCapitalMap);
  countryData = std::move(files.countriesHash);
  countryArray = std::move(files.countriesArray);
  capitalCountryMap = DataTree::obj();
  // If two nations named the same capital, the later one would stay.
  for (auto [nation, capital] : FieldView(countryCapitalMap)) capitalCountryMap[capital.str()] = nation;
  loaded_ = true;
}

std::string Cities::getCityName(const LngManager& lng, std::string_view id) const {
  if (lng.hasText(id)) return lng.getText(id);
  std::string name = cityData[id]["na"].text();
  return name.empty() ? std::string(id) : name;
}

BSONObject Cities::outdated(Value now) const {
  BSONObject ids = BSONObject::arr();
  FieldView known = cityXSON();
  // A major city is listed if nothing is known of it or its "pu2" has been reached: with "pu2" 100
  // it is listed from 100 on, not at 99.
  for (auto [id, city] : FieldView(cityData))
    if (FieldView record = known[id]; isMajor(city) && (!record || record["pu2"] <= now)) ids.Add(id);
  return ids;
}

// An answer with all cities is kept as it came: to copy it would cost the main thread a frame.
void Cities::take(BSONObject answer) {
  const bool isWhole = answer["citiesData"]["majorCitiesData"].Count() > 0;
  // A whole answer replaces all earlier records; a partial one only adds to them or overwrites
  // them by id.
  if (isWhole) told_ = std::move(answer);
  told_.AddField("citiesData", DataTree::obj());
  told_["citiesData"].AddField("majorCitiesData", DataTree::obj());
  Field known = told_["citiesData"]["majorCitiesData"];
  // After the move above `answer` is spent, so a whole answer's other lists are read from `told_`.
  // Where an id stands in several lists, the last one wins.
  for (const char* part : {"nearbyCitiesData", "occupiedCitiesData3", "requestedCitiesData"})
    for (auto [id, city] : FieldView(isWhole ? told_ : answer)["citiesData"][part]) known[id] = city;
  told();
}

// By the spherical law of cosines; each conversion between degrees and radians is a single-precision step.
float Cities::getDistance(Value latitude1, Value longitude1, Value latitude2, Value longitude2) {
  auto radians = [](float degrees) {
    return static_cast<double>(static_cast<float>(static_cast<double>(degrees) * std::numbers::pi / 180));
  };
  float lat1 = static_cast<float>(latitude1) / 100, lat2 = static_cast<float>(latitude2) / 100;
  float apart = static_cast<float>(longitude1) / 100 - static_cast<float>(longitude2) / 100;
  double cosine = std::sin(radians(lat1)) * std::sin(radians(lat2)) +
                  std::cos(radians(lat1)) * std::cos(radians(lat2)) * std::cos(radians(apart));
  // For two equal points rounding can push the cosine just above 1, and acos would then give NaN;
  // the clamp prevents that.
  auto degrees = static_cast<float>(std::acos(std::clamp(cosine, -1., 1.)) * 180 / std::numbers::pi);
  // One degree of arc comes to about 111.19 km.
  return static_cast<float>(static_cast<double>(degrees) * 60 * 1.1515 * 1.609344);
}

std::string Cities::calcPlayerNation(Value longitude, Value latitude) const {
  std::string nation;
  float nearest = std::numeric_limits<float>::max();
  for (auto [id, city] : FieldView(cityData)) {
    float distance = getDistance(latitude, longitude, city["la"].GetNumber(), city["lo"].GetNumber());
    // Of two cities equally near, the first in the table stays. Without any city the nation is
    // empty.
    if (distance >= nearest) continue;
    nearest = distance;
    nation = city["co"].str();
  }
  return nation;
}
