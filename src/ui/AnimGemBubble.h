// A gem for the player, and a bubble that tells of it.
#pragma once

#include "ui/Piece.h"

class AnimGemBubble : public Piece {
 public:
  using Piece::Piece;

  void add1Gem();
  void rise();  // the bubble alone

 private:
  class Bubble;
};
