// What an army is worth to those who look at it.
#pragma once

#include "datatree/Field.h"

struct Strength {
  Value atk = 0, def = 0;
};

Strength strengthOf(FieldView units);  // the record of all types
