// The world's cities as players look for them. Those at war come first.
//
//   for (const std::string& id : listCities(i, CityList::nearby)) ...
#pragma once

#include "core/DataEngine.h"

enum class CityList {
  occupied,   // his own
  nearby,     // the nearest
  special,    // for which brotherhoods get points
  favoriate,  // what he has chosen
  nation,     // of the nation that is named
  major,      // of all nations but his own, the next war first
};
std::vector<std::string> listCities(const DataEngine& i, CityList list, std::string_view nation = {});
std::vector<std::string> warsFirst(const DataEngine& i,
                                   std::vector<std::string> cities);  // else as they were

inline constexpr int kMostFavourites = 10;
bool isCityFavoriate(const DataEngine& i, std::string_view city);
bool addCityToFavoriate(DataEngine& i, std::string_view city);  // false: he has as many as he can
void deleteCityFromFavoriate(DataEngine& i, std::string_view city);

void saveCityLists(DataEngine& i);  // "citiesCache", which no change marks by itself
