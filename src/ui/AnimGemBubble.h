// A gem for the player, and a bubble that tells of it. Other goods have theirs, too.
#pragma once

#include "core/Good.h"
#include "ui/Piece.h"

class AnimGemBubble : public Piece {
 public:
  using Piece::Piece;

  void add1Gem();
  void rise() { rise({&good::gem, "", 1}); }  // the bubble alone
  void rise(const Lot& lot, Point from = {});

 private:
  class Bubble;
};
