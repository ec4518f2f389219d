// The casino's bets, a row for each, and what a bet brings. Who has won much is paid less, and who has lost much is
// paid more: in the long run a player gets back what he stakes.
#pragma once

#include "core/Deeds.h"
#include "core/Good.h"
#include "engine/Random.h"

struct Bet {
  // What gold and gems differ in.
  struct Table {
    const Good* stake;
    std::string_view prices;      // of one bet, by level, in the settings
    std::string_view sands;       // percent there, from which on a resource is time sand
    double sandPrice;             // in money
    Value (*worth)(Value price);  // of a round, in money
    bool isSandLimited;           // what is won of it counts for the day, and becomes less
    std::string_view totals;      // what the player has staked and won so far
    Deed deed;
  };
  const Table& table;
  int rounds;
  int prices;               // what the rounds cost together; 0: one of the free bets of a VIP level
  double resources;         // the draw from which on a round brings resources
  double from = 1, to = 1;  // what these are multiplied by
  std::string_view event;
  std::string_view gems = {};  // another one, which tells how many it has cost

  bool isFree() const { return prices == 0; }
};

namespace bet {
extern const Bet goldOnce, goldTenTimes, gemOnce, gemTenTimes, vip;
}

// `Cost::unknown` if the settings don't tell.
Value betPrice(FieldView player, const Bet& bet);

struct BetResult {
  BSONObject rewards = BSONObject::arr();
  Value input = 0, output = 0;  // for the totals
  Value timeSand = 0;           // that counts as gained today
};
// Only draws. `buff` is what the council adds to resources.
BetResult drawBet(FieldView player, const Bet& bet, float buff, Value now, Random& random);
