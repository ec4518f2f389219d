// Who stands where in the arena, and what each place pays.
#pragma once

#include "ui/RankList.h"

// A line of the arena's ranking.
RankList::Entry readFighter(const DataEngine& i, FieldView player);

class ArenaRankPage : public Piece {
 public:
  explicit ArenaRankPage(Parent parent);

 protected:
  void onShown() override;
  void update() override;

 private:
  void fill();

  Room room_{Place::inside()};
  IconAmount coins_{this, "arenaCoin", room_.bottom(32), look::heading};
  RankList players_{this, room_.rest(), {.who = "PlayerName"_t, .pays = "Rewards"_t}};
};
