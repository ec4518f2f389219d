// An arena as a player's game knows it, and what tells the game of changes.
#pragma once

#include "server/ArenaRules.h"

BSONObject arenaView(const RTSArena& arena, const ArenaRules& rules, const std::string& viewer);

// A march, as records and answers have it.
BSONObject marchRecord(const RTSArena& arena, const std::string& umid, const RTSArena::March& march);

// The commands that make `now` of `before`, each with a whole value. None: they can't, and the game is to fetch
// the arena again.
std::optional<BSONObject> arenaUpdates(FieldView before, FieldView now);
