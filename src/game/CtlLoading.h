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
  Text title_{this, "GameTitle"_t, {80, 200, 800, 120}, look::name};
  Bar bar_{this, {280, 400, 400, 20}, look::accent, look::night};
};
