// What the council of the player's nation has decided. The server holds its record; this one is a copy.
#pragma once

#include "datatree/Field.h"

// A policy by its number, 1 to 16: `status` 1 while it is in force, from `funcStart` to `funcEnd`, and `funcNum`,
// which tells how strong it is, or which run of a mission this is.
inline FieldView getCouncilPolicy(FieldView db, int index) {
  return db["councils"]["current"]["policies"]["policy" + std::to_string(index)];
}

// Whether the mission of that policy runs. Its last moment counts.
inline bool getCouncilMissionStatus(FieldView db, int index, Value now) {
  FieldView policy = getCouncilPolicy(db, index);
  return policy["status"] == 1 && policy["funcNum"] > 0 && policy["funcStart"] <= now &&
         policy["funcEnd"] >= now;
}
