// The screen before the game: its bar tells how much of the pictures is loaded.
#pragma once

#include "ui/Bar.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

class CtlLoading : public Screen {
 public:
  using Screen::Screen;

  Routine load();

 private:
  StartScenery scenery_{this};
  Room middle_ = Place::inside().middle({800, 240});
  Text title_{this, "GameTitle"_t, middle_.top(120), look::name};
  Bar bar_{this, middle_.bottom({400, 20}), look::accent, look::night};
};
