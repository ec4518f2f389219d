// The VIP level, 1 to 10, that goes with so many points. `vip` is the table of the settings.
#pragma once

#include "datatree/Field.h"

inline int getVIPLevelByPoints(FieldView vip, Value points) {
  int level = 1;
  for (int next = 2; next <= 10; ++next) {
    std::string name = "v";
    FieldView row = vip[name += std::to_string(next)];
    if (row && points >= row["points"].GetNumber()) level = next;
  }
  return level;
}
