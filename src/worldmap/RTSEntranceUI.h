// The arenas of the real-time map, and the form for one of the player's own.
#pragma once

#include "ui/Panel.h"
#include "ui/TabView.h"
#include "worldmap/RTSArenaCreate.h"
#include "worldmap/RTSArenaList.h"

class RTSEntranceUI : public Panel {
 public:
  explicit RTSEntranceUI(UIEngine& u) : Panel(u, "ArenaList"_t) {}

 private:
  TabView tabs_{this, page.rest()};
  RTSArenaList list_{tabs_.page("ArenaList"_t)};
  RTSArenaCreate create_{tabs_.page("CreateArena"_t)};
};
