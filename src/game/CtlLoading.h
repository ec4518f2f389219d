// The screen before the game: its bar tells how much of the pictures is loaded.
#pragma once

#include "engine/Text.h"
#include "ui/Screen.h"
#include "ui/StartScenery.h"

class CtlLoading : public Screen {
 public:
  explicit CtlLoading(UIEngine& u);

  Routine load();

 protected:
  void onShown() override;

 private:
  struct Bar : Node {
    using Node::Node;
    float amount = 0;
    void draw(Canvas& canvas) override;
  };

  StartScenery scenery_{this};
  Text title_{this, "", {80, 200, 800, 120}};
  Bar bar_{this, {280, 400, 400, 18}};
};
