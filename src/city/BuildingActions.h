// What a player can do with a building that he has chosen: a row for each button.
#pragma once

#include "city/Building.h"
#include "core/Shell.h"

class CtlBuildingAnimation;
class UIEngine;

struct BuildingAction {
  struct Look {
    bool shown = true;
    Refusal why = {};    // it can't be used now
    bool alarm = false;  // its caption is red
  };

  const BuildingKind* kind = nullptr;  // none: buildings of every kind have it
  std::string_view caption, picture;
  PanelKey panel = nullptr;  // which it opens; before somebody has added that one, there is no such button
  Look (*look)(const DataEngine& i, const Building& building) = nullptr;  // none: it can always be pressed
  void (*press)(UIEngine& u, CtlBuildingAnimation& building) = nullptr;   // what else it does
  bool stays = false;                                                     // the buttons don't close
  bool (*hasNews)(const DataEngine& i) = nullptr;                         // lights a dot on it
};

std::span<const BuildingAction> allBuildingActions();
