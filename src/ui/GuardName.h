// What the guard of a city and its governor are called. The server names their city, and each player reads them in
// his own language.
#pragma once

#include "core/Cities.h"
#include "storage/LngManager.h"
#include "ui/UIEngine.h"

// `key` is "GuardOf" or "GovernorOf". Without a city it is somebody else, whose name is his own.
inline Words guardName(const Node& at, std::string_view key, std::string city, std::string name) {
  if (city.empty()) return name;
  return [&i = at.above<UIEngine>().i, key, city = std::move(city), name = std::move(name)] {
    bool isKnown = FieldView(i.cities.cityData).HasField(city);  // they may still come
    return isKnown ? i.lng.getText(key, {i.cities.getCityName(i.lng, city)}) : name;
  };
}
