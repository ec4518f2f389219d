// Sends all spies out, once the player has read what that means.
#pragma once

#include "ui/Panel.h"

class CtlSpyAttack : public Panel {
 public:
  explicit CtlSpyAttack(UIEngine& u) : Panel(u, "BtnMarchSpy"_t, {560, 340}) {}

 protected:
  void update() override;

 private:
  void march();

  Button attack_{this, "BtnMarchSpy"_t, [this] { march(); }, page.bottom({240, look::line}), look::yes};
  Image spy_{this, {}, page.left({150, 150})};
  Text info_{this, "SpyAttackInfo"_t, page.rest()};
};
