// The world's cities and nations, once their files are in.
#pragma once

#include "storage/FileIO.h"

class Cities {
 public:
  bool loaded() const { return loaded_; }
  void set(DataFiles files);

  XSONObject cityData;           // id: city
  XSONObject countryCityMap;     // nation: ids of its major cities
  XSONObject countryCapitalMap;  // nation: id of its capital
  XSONObject capitalCountryMap;  // and back
  XSONObject countryData, countryArray;

  // Positions are hundredths of a degree; the distance is in kilometres.
  static float getDistance(Value latitude1, Value longitude1, Value latitude2, Value longitude2);
  // The nation of the nearest city.
  std::string calcPlayerNation(Value longitude, Value latitude) const;

 private:
  bool loaded_ = false;
};
