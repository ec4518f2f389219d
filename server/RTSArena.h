// An arena of the real-time map as a value: places, troops, marches, fights and a generator. `ArenaGame` plays it
// on to a given time. It refers to nothing outside, so it can be copied, stored, and played again from there:
// the same arena always gives the same round.
#pragma once

#include "core/Units.h"
#include "datatree/BSONObject.h"
#include "engine/Random.h"

using Troops = PerUnit<Value>;  // how many of each type

bool isEmpty(const Troops& troops);
void add(Troops& to, const Troops& more);

struct RTSArena {
  // Who has been here in this round.
  struct Fighter {
    BSONObject player;  // what battles need of him, and what others may know
    bool isMade = false;
    int64_t turn = 0;  // when a made one does something next
  };
  struct Force {
    std::string player;
    Troops troops{};
  };
  struct Place {
    std::string holder;  // none: it is free
    int64_t since = 0, paidUntil = 0;
    Value resLeft = 0;
    std::vector<Force> standing, attackers;  // the first ones fight each other
    int64_t fightEnd = 0;                    // 0: nobody fights
  };
  struct March {
    std::string player, from, to, channel;
    Troops troops{};
    int64_t start = 0, end = 0;
  };
  // What a real player is to get: troops that come home, and what his places have paid.
  struct Dues {
    Troops troops{};
    Value money = 0, material = 0, civilizationRes = 0, honor = 0;
  };

  std::string id;
  int64_t time = 0;  // to which it has been played
  int64_t roundStart = 0, roundEnd = 0;
  Value version = 0;  // rises with all that happens
  Value seed = 0, draws = 0, marchCount = 0;
  Value kept = 0;  // how often it was stored
  std::map<std::string, Fighter> fighters;
  std::map<std::string, Place> places;
  std::map<std::string, March> marches;
  std::map<std::string, Dues> dues;

  bool isOpen() const { return time >= roundStart; }
  Random draw();  // a generator for one event
  const BSONObject& player(const std::string& id) const { return fighters.at(id).player; }
  std::string ubidOf(const std::string& player) const;
  bool isReal(const std::string& player) const;
  bool hasTroops(const std::string& player) const;
  bool hasRealTroops() const;
  Value worth(const Force& force) const;  // in gold

  // A brotherhood's channel to the throne lasts from each full ten minutes to the next. All who march through it
  // arrive at its end, or later if their way takes longer.
  static constexpr Value kChannelTime = 10 * kMinute;
  static constexpr int kChannelSlots = 5;
  static int64_t channelEnd(int64_t time) { return (time / kChannelTime + 1) * kChannelTime; }
  static std::string channelAt(int64_t time) { return "channel" + std::to_string(time / kChannelTime); }
  int slotsLeft(const std::string& ubid) const;
};

// His units with these numbers, as battles and records have them.
BSONObject unitsOf(FieldView player, const Troops& troops);

inline bool isRally(std::string_view place) { return place.find("rally") != std::string_view::npos; }
inline constexpr std::string_view kCamp = "camp", kThrone = "Throne", kNormalChannel = "normal";

BSONObject arenaRecord(const RTSArena& arena);
RTSArena readArena(FieldView record);
