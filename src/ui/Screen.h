// What fills the whole screen below the popups: the start screen, the main screen. One is shown at a time.
#pragma once

#include "ui/UIEngine.h"

class Screen : public Node {
 public:
  explicit Screen(UIEngine& engine) : Node(&engine.screens), u(engine), i(engine.i) { startHidden(); }

 protected:
  UIEngine& u;
  DataEngine& i;
};
