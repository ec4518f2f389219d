// The rankings, as the server last told them: of players, brotherhoods, the arena and the world war. Whoever
// shows one of them asks here, and all see the same answer.
//
//   i.ranks.ask();
//   i.ranks.told.connect([this] { players_.fill(i.ranks.list("playerRank"), ...); });
#pragma once

#include "core/DataEngine.h"
#include "core/Notice.h"

// What a place pays by the settings for it, as in {"rank1Min":1,"rank1Max":1,"rank1Gem":16}. Places beyond all
// bands get what the last of the sixteen pays.
Value rankPays(FieldView control, Value place, std::string_view what);

class Ranks {
 public:
  explicit Ranks(DataEngine& i);

  void ask();  // anew; the player goes on meanwhile
  // Takes the place of the lists that are in it; the others stay.
  void take(FieldView lists);
  Notice<> told;

  // Best first. Nothing: the server has not told it yet.
  FieldView list(std::string_view name) const { return lists_[name]; }
  // The player's own place by honour.
  std::optional<Value> playerHonorRank() const;

 private:
  DataEngine& i_;
  BSONObject lists_ = BSONObject::obj();
};
