// How much stamina the player has left for attacks, and the chest that he earns with what he spends of it.
#pragma once

#include "engine/Button.h"
#include "ui/Bar.h"
#include "ui/Piece.h"

class StaminaUI : public Piece {
 public:
  StaminaUI(Parent parent, Place place);

 protected:
  void update() override;

 private:
  Room room_;
  Button reward_{this, "", {}, room_.right({look::line, look::line})};
  Image icon_{this, "stamina", room_.left({32, 32})};
  Bar left_{this, room_.rest().middle({0, 28})};
};
