// Shows on the main screen what is said to the whole world, each message for a moment.
#pragma once

#include "ui/Piece.h"
#include "ui/PlayerLine.h"

class ChatPreview : public Piece {
 public:
  ChatPreview(Parent parent, Box place);

 protected:
  void onFrame(float dt) override;
  void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }

 private:
  void next();

  std::deque<BSONObject> queue_;  // the first is shown
  float timer_ = 0;

  PlayerLine sender_{this, {10, 4, 400, 26}, look::accent};
  Text content_{this, "", {10, 30, 400, 40}, look::in(look::inkOnDark)};
};
