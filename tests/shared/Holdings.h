// What a player has, as text by its path: to see whether two trees tell the same of him.
#pragma once

#include "core/Path.h"
#include "datatree/BSONObject.h"

using Holdings = std::map<std::string, std::string>;

// Moments are left out: the work of an example player is always under way.
inline void addHoldings(FieldView field, Holdings& all) {
  constexpr Value kMoment = 1'000'000'000'000;
  if (field.isContainer())
    for (FieldView member : field) addHoldings(member, all);
  else if (field.GetNumber() < kMoment)
    all[field.path()] = field.Print();
}

inline Holdings holdingsOf(FieldView db, std::initializer_list<const char*> places) {
  Holdings all;
  for (const char* place : places) addHoldings(fieldAt(db, place), all);
  return all;
}

// What each of two trees tells where they differ, one line a path.
inline std::string differences(const Holdings& one, const Holdings& other) {
  std::map<std::string, std::pair<std::string, std::string>> both;
  for (const auto& [path, value] : one) both[path].first = value;
  for (const auto& [path, value] : other) both[path].second = value;
  std::string all;
  for (const auto& [path, values] : both)
    if (const auto& [here, there] = values; here != there) all += path + ": " + here + " | " + there + '\n';
  return all;
}
