// The band in which a number lies: the stage of an honour, the VIP level of so many points.
//
//   int level = bandOf(vip, "v", "points", points);       // of "v1", "v2" ... the highest that is reached
//   FieldView stage = byLevel(honorControl, "", bandOf(honorControl, "", "min", honor));
#pragma once

#include "datatree/Field.h"

// The number behind the prefix; 0: not even the lowest one is reached. `from` is the field in which a band
// begins. Where bands also have a "max", the first one that holds the number counts; a "max" of 0 is open.
int bandOf(FieldView table, std::string_view prefix, std::string_view from, Value number);

// The same where the ends of all bands lie side by side: {"rank1Min":1,"rank1Max":3,"rank2Min":4,"rank2Max":9}.
// Both ends belong to the band. 0: none holds the number.
int bandBetween(FieldView table, std::string_view prefix, Value number);
