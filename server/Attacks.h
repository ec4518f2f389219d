// Battles between players, and with those whom the server has made.
#pragma once

#include "combat/BattleMode.h"
#include "datatree/BSONObject.h"

struct Realm;

struct Attack {
  BSONObject attacker;  // his data, as he stands
  std::string id;       // of the one whom he attacks
  BSONObject defender;
};

// Fights at that time. Nothing changes yet; the report tells what it was.
BSONObject fight(Realm& realm, const BattleMode& mode, const Attack& attack, Value time);
// The player was attacked: his honour changes, and he gets the report. Nothing happens for one that the server has made.
void tellAttacked(Realm& realm, std::string_view uuid, const BSONObject& report);
// The honour of which others hear. What is still being fought for isn't in it: that would tell how it ends.
Value toldHonor(Realm& realm, std::string_view uuid);
