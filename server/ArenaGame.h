// Plays an arena by its rules: `playOn` brings it to a given time, event by event, and a player's troops set out
// with `deploy`.
//
// Troops stay at a free place, and at one of their own player or his brotherhood. Elsewhere they fight all who
// stand there, one after the other. Who loses leaves with what he has left; who has beaten all holds the place
// until his last troops leave. At rally points nobody fights.
#pragma once

#include "server/ArenaRules.h"

class ArenaGame {
 public:
  ArenaGame(RTSArena& arena, const ArenaRules& rules) : arena_(arena), rules_(rules) {}

  void begin(const std::string& id, int64_t time);  // a new arena, with its made players
  static int64_t next(const RTSArena& arena);       // when something happens
  void playOn(int64_t until);

  struct Deploy {
    std::string player, from, to, channel;
    Troops troops{};
  };
  // Why it can't be: empty if it can.
  std::string_view refuse(const Deploy& deploy) const;
  // The march; from the camp the troops are there at once, and the march ends as it starts. Its id is `umid`.
  std::pair<std::string, RTSArena::March> deploy(const Deploy& deploy);

  void settleIncome(const std::string& player);  // brings what his places pay to his dues

 private:
  using Place = RTSArena::Place;
  using Force = RTSArena::Force;

  void beginRound(int64_t start);
  void endRound();
  void arrive(const std::string& to, Force force);
  bool canStay(const std::string& id, const std::string& player) const;
  void welcome(const std::string& id);  // the first who waits there begins his fight, or stays
  void endFight(const std::string& id);
  bool fight(Force& attacker, Force& defender);  // whether the attacker has won
  void settle(const std::string& id);
  void hold(const std::string& id, const std::string& player);
  void leave(const std::string& id, const std::string& player, const Troops& troops);
  void goHome(const Force& force);
  Troops troopsAt(const std::string& id, const std::string& player) const;
  bool isFighting(const std::string& id, const std::string& player) const;

  void addMadePlayers();
  void takeTurn(const std::string& player);
  void returnArmed(const std::string& player, Random& random);
  void attackNearby(const std::string& player, const std::string& from, Random& random);
  std::string standsAt(const std::string& player) const;  // empty: he marches, fights or has no troops
  Value worthAt(const Place& place) const;

  RTSArena& arena_;
  const ArenaRules& rules_;
};
