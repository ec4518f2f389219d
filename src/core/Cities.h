// The world's cities and nations: what they are, once their files are in, and how the cities stand in the world war,
// as the server has last told. Whoever shows them listens to `told`.
#pragma once

#include "core/Notice.h"
#include "storage/FileIO.h"

class LngManager;

class Cities {
 public:
  bool loaded() const { return loaded_; }
  void set(DataFiles files);

  XSONObject cityData;           // id: city
  XSONObject countryCityMap;     // nation: ids of its major cities
  XSONObject countryCapitalMap;  // nation: id of its capital
  XSONObject capitalCountryMap;  // and back
  XSONObject countryData, countryArray;

  // Only these are fought over.
  static bool isMajor(FieldView city) { return city["st2"] > 9; }
  // In the player's language, where there is such a text. One without a name has its id.
  std::string getCityName(const LngManager& lng, std::string_view id) const;

  // --- Now, by their ids. One without a record is not known yet.
  FieldView cityXSON() const { return told_["citiesData"]["majorCitiesData"]; }
  // Of the major cities, those of which the server may know more: a war has begun since it told.
  BSONObject outdated(Value now) const;
  void take(BSONObject answer);  // of all cities, or of some
  Notice<> told;

  // Positions are hundredths of a degree; the distance is in kilometres.
  static float getDistance(Value latitude1, Value longitude1, Value latitude2, Value longitude2);
  // The nation of the nearest city.
  std::string calcPlayerNation(Value longitude, Value latitude) const;

 private:
  bool loaded_ = false;
  BSONObject told_ = BSONObject::obj();
};
