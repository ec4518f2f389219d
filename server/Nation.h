// How the world's cities stand, and what they are worth to who holds them.
#pragma once

#include "core/ArmyBonuses.h"
#include "datatree/Field.h"

struct Realm;

FieldView worldWar(Realm& realm);  // now; its record is described in WorldWar.h

bool areAtWar(Realm& realm, std::string_view nation, std::string_view other);

// What a player has when he attacks somebody.
AttackerBonuses attackerBonuses(Realm& realm, FieldView player);
