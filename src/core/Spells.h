// Whether a spell still works for a player: his own tree, or anybody's. Others see `valid`, which can be late.
#pragma once

#include "core/ScrollBuffs.h"
#include "datatree/Field.h"

inline bool isSpellActive(FieldView player, std::string_view buff, Value now) {
  FieldView cast = player["buff"][buff];
  FieldView until = cast["until"];
  return cast["valid"] == 1 && (!until || until.GetNumber() > now);
}
