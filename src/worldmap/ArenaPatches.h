// How the server changes an arena that a player has on his map: by commands, each with a whole value.
//
//   {"cmd": "set", "key": "cities.Throne.memo", "value": "hello"}
//
// A record travels as its JSON text. A command that makes no sense changes nothing, and the next one counts.
#pragma once

#include "datatree/Field.h"

// Carries them out in order. Gives the places that were touched.
std::set<std::string> handleUpdates(Field arena, FieldView updates);
