// What the settings say of a city in the world war.
#pragma once

#include "datatree/BSONObject.h"

// Special cities have some settings of their own, and the others go by their stars. `city` is its row in the table of
// cities.
inline FieldView citySetting(FieldView gameSettings, std::string_view id, FieldView city,
                             std::string_view ofStar, std::string_view ofSpecial = {}) {
  FieldView settings = gameSettings["worldWarSettings"];
  if (!ofSpecial.empty() && settings["specialCityList"].HasField(id)) return settings[ofSpecial];
  return settings["cityStar" + std::to_string(city["st"].GetNumber()) + std::string(ofStar)];
}
