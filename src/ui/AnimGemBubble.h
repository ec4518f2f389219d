// A gem for the player, and a bubble that tells of it.
#pragma once

#include "ui/Piece.h"

class AnimGemBubble : public Piece {
 public:
  using Piece::Piece;

  void add1Gem();
  void rise(Value gems = 1);  // the bubble alone

 private:
  class Bubble;
};
