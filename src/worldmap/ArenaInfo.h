// What an arena is called, and how it looks in the list. Its kind decides: that of the world, of a nation, a war of
// two nations or two brotherhoods, or one that players have set up.
#pragma once

#include "core/DataEngine.h"

struct ArenaInfo {
  std::string name, description;
  std::vector<std::string> pictures;  // two: they fight each other
  std::string players;                // how many are in it
};
// The two nations of a war.
std::pair<std::string, std::string> sidesOf(FieldView arena);
ArenaInfo describeArena(const DataEngine& i, FieldView arena);
// Of one that opens later only this is known: "World" or a nation.
ArenaInfo describeClosedArena(const DataEngine& i, const std::string& arenaKey);
