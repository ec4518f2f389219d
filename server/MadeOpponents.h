// Opponents that the server makes, where there are too few players.
#pragma once

#include "datatree/BSONObject.h"
#include "engine/Random.h"

struct Realm;

// His army has the types and phases of `model`, a player's data, and is worth so much gold. So are his honour and
// his stores like those of the model.
BSONObject makeOpponent(Realm& realm, FieldView model, Value worth);
// A new player whose barrack has that level: a model without any advantages. Each unit that it brings adds its strength
// to that of its type.
BSONObject recruit(Realm& realm, Value barrackLv);
std::string madeOpponentID();
// Another one for each number, made of a nation's names.
std::string madeName(FieldView names, Value number);

// The types and phases of `units`, in such numbers that they are worth so much gold: at least one soldier.
BSONObject makeArmy(Random& random, FieldView units, Value worth);
// The same after a player's data. If he has no types yet, they are recruits.
BSONObject makeArmyLike(Realm& realm, FieldView player, Value worth);
// What he meets in duels and wars is worth no less: a quarter of the stronger army of the past that his barrack opens.
Value leastWorth(Realm& realm, FieldView player);
