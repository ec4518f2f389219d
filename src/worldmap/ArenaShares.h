// How the places of an arena are shared out among players, brotherhoods or nations.
#pragma once

#include "datatree/Field.h"

struct ArenaShare {
  FieldView owner;  // the record of one who holds a place for them
  Value places = 0, points = 0;
};
enum class ShareOf { player, brotherhood, nation };

// By their ids, or by the nation. Who has none is not among them.
std::map<std::string, ArenaShare> arenaShares(FieldView arena, ShareOf kind);
// The most points first.
std::vector<ArenaShare> arenaRanking(FieldView arena, ShareOf kind);
