// What fills the whole screen below the popups: the start screen, the main screen. One is shown at a time.
#pragma once

#include "ui/Piece.h"

class Screen : public Piece {
 public:
  explicit Screen(UIEngine& engine) : Piece(engine.screens) {
    startHidden();
    opens_ = true;
  }
};
