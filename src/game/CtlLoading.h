// The screen before the game: its bar tells how far the start has come.
#pragma once

#include "ui/Bar.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

class CtlLoading : public Screen {
 public:
  using Screen::Screen;

  enum Step { begun, connected, recognised, loaded, inStep };
  void reach(Step step) { reached_ = static_cast<float>(step + 1) / (inStep + 1); }

 protected:
  void onFrame(float dt) override;

 private:
  float reached_ = 0;
  StartScenery scenery_{this};
  // The name stands where the start screen has it.
  Text title_{this, "GameTitle"_t, Room(Place::inside().middle({800, 590})).top(90), look::name};
  Bar bar_{this, Room(Place::inside().middle({800, 240})).bottom({400, 20}), look::accent, look::night};
};
