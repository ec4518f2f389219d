// A panel for members. It closes when the player is none any more, or once he comes back to it from another one.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "core/Membership.h"
#include "ui/Panel.h"

class MemberPanel : public Panel {
 public:
  using Panel::Panel;

 private:
  struct Membership : Piece {
    using Piece::Piece;
    void onFrame(float) override {
      if (std::exchange(isMember, isPlayerInBrotherhood(i)) && !isMember) u.unsetPopupUI();
    }
    bool isMember = false;
  } membership_{this};
};
