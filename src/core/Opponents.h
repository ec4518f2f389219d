// Whom the player can attack: where the opponent of each mode lies, and until when he may be attacked. All of
// them are players' data as the server has sent them, and live only as long as the game.
#pragma once

#include "core/DataEngine.h"
#include "datatree/XSONObject.h"

class Opponents {
 public:
  explicit Opponents(DataEngine& i) : i_(i) {}

  // Nothing: there is no such opponent.
  FieldView find(std::string_view mode, std::string_view id) const;
  bool isOppCacheValid(std::string_view mode) const;
  bool isAtWar(std::string_view nation) const { return nationWarStatus.HasField(nation); }

  // By their ids, and "validUntil" beside them.
  XSONObject playerMatchList = XSONObject::obj(), broMatchList = XSONObject::obj();
  XSONObject arenaMatchData;     // the same, in "matchData"
  XSONObject expeditionOppList;  // by their ids, in the order of the battles
  XSONObject targetPlayer;       // one, of a revenge; nothing: there is none
  XSONObject aiOpp;              // one, of the campaign
  XSONObject nationWarStatus;    // has a member for each nation that is at war with the player's

 private:
  DataEngine& i_;
};
