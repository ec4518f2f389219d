// An arena as players' games know it, and what tells a game of changes.
#pragma once

#include "server/ArenaRules.h"
#include "server/Written.h"

// An arena at one moment: each place, march and army is written once for all who look on.
class ArenaSheet {
 public:
  ArenaSheet(const RTSArena& arena, const ArenaRules& rules);

  Value version() const { return version_; }
  bool knows(const std::string& player) const { return players_.contains(player); }
  Written viewOf(const std::string& player) const;        // its version is 0: each message brings that
  BSONObject answerFor(const std::string& player) const;  // who fetches it

 private:
  struct Player {
    std::string ubid;
    std::optional<Written> channels;  // of his brotherhood, to the throne
  };
  // An army or a march: whose it is, and the name by which a list has it.
  struct Troop {
    std::string player, ubid, name;
    Written record;
  };
  struct Place {
    Written record;
    std::vector<Troop> armies{}, marches{};
  };

  const Value version_;
  const Written ctl_, thrones_;
  std::map<std::string, Player> players_;
  std::map<std::string, Place> places_;
};

inline BSONObject arenaView(const RTSArena& arena, const ArenaRules& rules, const std::string& player) {
  return ArenaSheet(arena, rules).answerFor(player);
}

// A march, as records and answers have it.
BSONObject marchRecord(const RTSArena& arena, const std::string& umid, const RTSArena::March& march);

// The commands that make `now` of `before`, each with a whole value. None: they can't, and the game is to fetch
// the arena again.
std::optional<BSONObject> arenaUpdates(const Written& before, const Written& now);
