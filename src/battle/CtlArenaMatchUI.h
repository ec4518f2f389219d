// The arena: whom the player can attack there, and who stands where.
#pragma once

#include "battle/ArenaPage.h"
#include "battle/ArenaRankPage.h"
#include "ui/Panel.h"
#include "ui/TabView.h"

class CtlArenaMatchUI : public Panel {
 public:
  explicit CtlArenaMatchUI(UIEngine& u) : Panel(u, "Arena"_t) {}

 private:
  TabView tabs_{this, page.rest()};
  ArenaPage arena_{tabs_.page("Arena"_t)};
  ArenaRankPage rank_{tabs_.page("Ranking"_t)};
};
