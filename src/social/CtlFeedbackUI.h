// A page on which the player writes to those who run the game.
#pragma once

#include "engine/Button.h"
#include "ui/CensoredField.h"
#include "ui/Piece.h"

class CtlFeedbackUI : public Piece {
 public:
  explicit CtlFeedbackUI(Parent parent);

 private:
  Routine sendFeedback();

  Room room_{Place::inside()};
  Button send_{this, "BtnSend"_t, [this] { start(sendFeedback()); }, room_.bottom({240, look::line}),
               look::yes};
  CensoredField feedback_{this, "FeedbackHint"_t, room_.rest(), 2000, "TextMax500"_t};
};
