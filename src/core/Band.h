// The band in which a number lies: the stage of an honour, the VIP level of so many points.
//
//   int level = bandOf(vip, "v", "points", points);       // of "v1", "v2" ... the highest that is reached
//   FieldView stage = byLevel(honorControl, "", bandOf(honorControl, "", "min", honor));
#pragma once

#include "datatree/Field.h"

// The number behind the prefix; 0: not even the lowest one is reached. `from` is the field in which a band
// begins. Where bands also have a "max", the first one that holds the number counts; a "max" of 0 is open.
int bandOf(FieldView table, std::string_view prefix, std::string_view from, Value number);
