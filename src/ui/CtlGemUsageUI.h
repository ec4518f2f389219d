// Asks the player whether he pays with gems, each time that something can be had for them.
#pragma once

#include "ui/Piece.h"

class CtlGemUsageUI : public Piece {
 public:
  using Piece::Piece;

 protected:
  void onFrame(float) override;

 private:
  Routine ask();
  std::string question(FieldView info) const;

  int asked_ = 0;  // the number of the last request
};
