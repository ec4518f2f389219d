// A panel for members. It closes when the player is none any more.
#pragma once

#include "brotherhood/BrotherhoodRules.h"
#include "core/Membership.h"
#include "ui/Panel.h"

class MemberPanel : public Panel {
 public:
  MemberPanel(UIEngine& engine, Words caption, Size size = full) : Panel(engine, std::move(caption), size) {
    i.brotherhood.changed.connect([this] {
      if (!shown() || isPlayerInBrotherhood(i)) return;
      while (u.activePopupUI()) u.unsetPopupUI();  // those that it lay over, too
    });
  }
};
