// What the tables say about the real-time map, and what follows from it for those who hold places there.
#pragma once

#include "server/RTSArena.h"

struct ArenaRules {
  BSONObject gameSettings;
  BSONObject row;  // the arena's own in the table "arenas"
  FieldView unitTable;
  FieldView newUnits;        // the units of a new player
  FieldView names, notices;  // of made players, by nation

  FieldView places() const { return FieldView(gameSettings)["RTSLocations"]; }
  Value pointsOf(std::string_view place) const;
  Value buffOf(std::string_view place) const;  // in percent
  double distance(std::string_view from, std::string_view to) const;
  std::vector<std::string> nations() const;  // whose players come here
  int64_t roundStart(int64_t time) const;    // of the round that began last
  int64_t every() const;                     // from one round to the next
  int64_t open() const;                      // how long each lasts
};

// Who stands where: by the points of his places, then by the worth of his troops there.
struct Standing {
  std::string player;
  Value points = 0, worth = 0;
};
// Of all players, or of a nation's own. The first ones have the positions, in the order of the settings.
std::vector<Standing> standings(const RTSArena& arena, const ArenaRules& rules, std::string_view nation = {});

// What places and positions add, in percent.
struct ArenaBonus {
  Value atk = 0, hp = 0, speed = 0, money = 0, material = 0;
};
ArenaBonus bonusOf(const RTSArena& arena, const ArenaRules& rules, const std::string& player);
