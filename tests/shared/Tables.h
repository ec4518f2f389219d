// The tables that the game server gives out, as a player gets them.
#pragma once

#include "server/Json.h"
#include "std.h"

inline BSONObject serverTable(const std::string& name) {
  std::ifstream in(PALISADE_ROOT "/server/data/" + name + ".json");
  return readJson(std::string(std::istreambuf_iterator<char>(in), {}), name);
}

// Somebody who begins to play, or one of the example players.
inline BSONObject serverPlayer(std::string_view example = {}) {
  BSONObject player = serverTable("newPlayer");
  for (const char* table : {"Buildings", "Units", "Civilizations", "Strategies", "Scrolls", "CompoundScrolls",
                            "Campaigns", "Tasks", "items", "gameSettings"})
    player[table] = serverTable(table);
  for (const char* more : {"battleSettings", "kingSettings"}) player["gameSettings"].Merge(serverTable(more));
  if (!example.empty()) player.Merge(serverTable("players")[example]["player"]);
  return player;
}
