// Shows on the main screen what is said to the whole world, each message for a moment. While a broadcast
// passes over the screen, they wait.
#pragma once

#include "ui/Piece.h"
#include "ui/Plate.h"
#include "ui/PlayerLine.h"

class ChatPreview : public Piece {
 public:
  ChatPreview(Parent parent, Place place);

 protected:
  void onFrame(float dt) override;

 private:
  void next();

  std::deque<BSONObject> queue_;  // the first is shown
  float timer_ = 0;

  Plate plate_{this};
  PlayerLine sender_{&plate_, {10, 4, 400, 26}, look::accent};
  Text content_{&plate_, "", {10, 30, 400, 40}, look::in(look::inkOnDark)};
};
