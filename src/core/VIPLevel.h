// The VIP level, 1 to 10, that goes with so many points. `vip` is the table of the settings.
#pragma once

#include "core/Band.h"

inline int getVIPLevelByPoints(FieldView vip, Value points) {
  return std::clamp(bandOf(vip, "v", "points", points), 1, 10);
}
