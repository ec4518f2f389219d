// What the next level of a brotherhood's barrack brings, and what it takes from the treasury.
#pragma once

#include "brotherhood/BroTreasury.h"
#include "brotherhood/BrotherhoodRules.h"
#include "engine/Button.h"
#include "ui/IconAmount.h"
#include "ui/Piece.h"
#include "ui/Requirement.h"

// Members are initialised in the order they are declared, and they cut their places from what a
// Room has left. Moving a line therefore moves the layout: the button takes the bottom first, the
// building column then 220 on the left, and the texts share what remains.
class CtlBroBarrackUpgrade : public Piece {
 public:
  explicit CtlBroBarrackUpgrade(Parent parent);

 protected:
  void update() override;

 private:
  std::string notice(FieldView next) const;

  Room inside_;
  Button upgrade_{this, "BtnUpgrade"_t, [this] { u.refused(i.brotherhood.barrack.upgrade()); },
                  inside_.bottom({240, look::line}), look::yes};
  Room building_ = inside_.left(220);
  Image emblem_{this, {}, building_.top({186, 186})};
  Text name_{this, "BroBarrack"_t, building_.top(48), look::centred(look::heading)};
  Room levels_ = building_.top(32);
  Text lv_{this, {}, levels_.left(89), look::centred(look::body)};
  Image arrow_{this, "arrow green", levels_.left({26, 26})};
  Text nextLv_{this, {}, levels_.rest(), look::centred(look::heading)};

  BroTreasury treasury_{this, inside_.top(92), BroTreasury::square};
  Text notice_{this, {}, inside_.top(60), look::body};
  // Taken once and given to both stacks below, since update() shows either the price or the
  // dashes.
  Place needs_ = inside_.rest();
  CostView cost_{this, Stack::down, needs_};
  Stack nothing_{this, Stack::down, needs_, 4};  // is needed at the highest level
};
