// The arena: whom the player can attack there, and who stands where.
#pragma once

#include "battle/ArenaPage.h"
#include "ui/Panel.h"
#include "ui/RankList.h"
#include "ui/TabView.h"

// A line of the arena's ranking.
RankList::Entry readFighter(const DataEngine& i, FieldView player);

class ArenaRankPage : public Piece {
 public:
  explicit ArenaRankPage(Parent parent);

 protected:
  void onShown() override { fill(); }
  void update() override;

 private:
  void fill();

  Room room_{Place::inside()};
  IconAmount coins_{this, "arenaCoin", room_.bottom(32), look::heading};
  RankList players_{this, room_.rest(), {.who = "PlayerName"_t, .pays = "Rewards"_t}};
};

class CtlArenaMatchUI : public Panel {
 public:
  explicit CtlArenaMatchUI(UIEngine& u) : Panel(u, "Arena"_t) {}

 private:
  TabView tabs_{this, page.rest()};
  ArenaPage arena_{tabs_.page("Arena"_t)};
  ArenaRankPage rank_{tabs_.page("Rank"_t)};
};
