// The tables that the game server gives out, as a player gets them.
#pragma once

#include "server/Json.h"
#include "std.h"

inline BSONObject serverTable(const std::string& name) {
  std::ifstream in(PALISADE_ROOT "/server/data/" + name + ".json");
  return readJson(std::string(std::istreambuf_iterator<char>(in), {}), name);
}

// The record of a new player, as the tests begin with it: he has his palace and the guide behind him.
inline BSONObject settledPlayer() {
  BSONObject player = serverTable("newPlayer");
  player.Merge(serverTable("settledPlayer"));
  return player;
}

// Somebody who has begun to play, or one of the example players.
inline BSONObject serverPlayer(std::string_view example = {}) {
  BSONObject player = settledPlayer();
  for (const char* table : {"Buildings", "Units", "Civilizations", "Strategies", "Scrolls", "CompoundScrolls",
                            "Campaigns", "Tasks", "items", "gameSettings"})
    player[table] = serverTable(table);
  for (const char* more : {"battleSettings", "kingSettings"}) player["gameSettings"].Merge(serverTable(more));
  if (!example.empty()) player.Merge(serverTable("players")[example]["player"]);
  return player;
}
