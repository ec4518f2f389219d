// What a player has, as text by its path: to see whether two trees tell the same of him.
#pragma once

#include "core/Path.h"
#include "datatree/BSONObject.h"

using Stock = std::map<std::string, std::string>;

// Moments are left out: the work of an example player is always under way.
inline void addStock(FieldView field, Stock& all) {
  constexpr Value kMoment = 1'000'000'000'000;
  if (field.isContainer())
    for (FieldView member : field) addStock(member, all);
  else if (field.GetNumber() < kMoment)
    all[field.path()] = field.Print();
}

inline Stock stockOf(FieldView db, std::initializer_list<const char*> places) {
  Stock all;
  for (const char* place : places) addStock(fieldAt(db, place), all);
  return all;
}
