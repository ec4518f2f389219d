// Tables that hold something for each level: "lv7" of a building, "th7" for a palace, "v3" for VIP.
#pragma once

#include "datatree/Field.h"

inline FieldView byLevel(FieldView table, std::string_view prefix, Value level) {
  std::string name(prefix);
  return table[name += std::to_string(level)];
}

// The palace level, 1 to 10, that fits a player's barracks: so far his army has come.
inline Value barrackLvToPalaceLv(FieldView player) {
  return std::clamp<Value>(player["buildings"]["barrackLv"].GetNumber() / 2, 1, 10);
}

// Who has no palace yet counts as one with its first level.
inline FieldView byPalace(FieldView table, Value level) {
  return byLevel(table, "th", std::max<Value>(1, level));
}
