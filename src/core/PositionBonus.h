// What a position under a throne of the real-time map adds to its holder, in percent. The game and the server ask
// the same. Above 100 the settings mean what is taken away.
#pragma once

#include "datatree/Field.h"

inline Value positionBonus(FieldView position, std::string_view bonus) {
  Value percent = position[bonus].GetNumber();
  return percent > 100 ? 100 - percent : percent;
}
