// A tool for whoever shapes what a casino pays: it plays bets by itself and prints how a player fares, round by
// round. No player and no settings take part.
//
//   ./play --payouts dip
#pragma once

#include "engine/Random.h"

class Payouts {
 public:
  Payouts(Random& random, std::ostream& out) : random_(random), out_(out) {}

  // One of `modes()`. False: there is no such mode, and nothing changes.
  bool choose(std::string_view mode);
  void determineMode();  // by itself, after the plays of this round
  std::string_view mode() const;
  void doBet(int bet);

  static std::string modes();  // "zeroSum, warmUp, ..."

 private:
  struct Mode;
  static const Mode kModes[];
  struct Range {
    float low, high;
  };

  void warmUp(int bet);
  void dip(int bet);
  void rise(int bet);
  void zeroSum(int bet);
  void play(int bet, Range range);
  bool endRound();  // if it was the last play of one

  Random& random_;
  std::ostream& out_;
  const Mode* mode_ = nullptr;
  float localRevision_ = 0;             // is added to each draw
  float sumInput_ = 0, sumOutput_ = 0;  // since a warm-up last ended a round
  int roundIndex_ = 0, totalRounds_ = 0;
  int left_ = 0;  // plays of a dip or a rise
};

// Prints a hundred plays. "auto" chooses the mode before each; otherwise it begins anew whenever it has ended.
bool printPayouts(std::string_view mode, Random& random, std::ostream& out);
