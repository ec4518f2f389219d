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
  Room middle_ = Place::inside().middle({920, 590});
  Text title_{this, "GameTitle"_t, middle_.top(90), look::name};  // where the start screen has it
  Bar bar_{this, middle_.rest().middle({400, 20}), look::accent, look::night};
};
