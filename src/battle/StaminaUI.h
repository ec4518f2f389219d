// How much stamina the player has left for attacks, and the chest that he earns with what he spends of it.
#pragma once

#include "battle/Stamina.h"
#include "engine/Button.h"
#include "engine/Text.h"
#include "ui/Bar.h"
#include "ui/Piece.h"
#include "ui/Shaking.h"

class StaminaUI : public Piece {
 public:
  StaminaUI(Parent parent, Place place);

 protected:
  void update() override;

 private:
  Room room_;
  Button reward_{this, "", [this] { claimPvPReward(i); }, room_.right({look::line, look::line})};
  Shaking shaking_{&reward_, [this] { return readyPvPReward(i) > 0; }};
  Image icon_{this, "stamina", room_.left({32, 32})};
  Room bar_{room_.rest(), 2};
  Text returns_{this, {}, bar_.bottom(22), look::centred(look::small)};  // how fast
  Bar left_{this, bar_.rest().middle({0, 28})};
};
