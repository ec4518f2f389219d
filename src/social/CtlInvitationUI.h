// Here the player names the one who has invited him.
#pragma once

#include "core/Censor.h"
#include "engine/Button.h"
#include "ui/CensoredField.h"
#include "ui/Piece.h"

class CtlInvitationUI : public Piece {
 public:
  // A constant, so that whoever places this piece can reserve the height before building it.
  static constexpr float height = 88;

  CtlInvitationUI(Parent parent, Place place) : Piece(parent, place) {
    code_.limit = kMostTyped;
    code_.submits = &set_;
  }

 private:
  Routine setInvitation();

  // The order of the members below makes the layout: the title takes 24 from the top, the button
  // 110 from the right, and the field what is left.
  Room room_{Place::inside()};
  Text title_{this, "InvitationTitle"_t, room_.top(24), look::small};
  Button set_{this, "BtnSend"_t, [this] { start(setInvitation()); }, room_.right(110)};
  CensoredField code_{this, "InvitationHint"_t, room_.rest()};
};
