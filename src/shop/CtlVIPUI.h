// What each VIP level brings, and how far the player is from it.
#pragma once

#include "engine/Button.h"
#include "engine/Stack.h"
#include "ui/Bar.h"
#include "ui/Panel.h"

class CtlVIPUI : public Panel {
 public:
  explicit CtlVIPUI(UIEngine& u);

 protected:
  void onShown() override;
  void update() override;

 private:
  int lvIndex_ = 1;  // the level that is shown

  Room head_{page.top(look::touch)};
  Button previous_{this, "PreviousLevel"_t, [this] { --lvIndex_; }, head_.left(190)};
  Button next_{this, "NextLevel"_t, [this] { ++lvIndex_; }, head_.right(190)};
  Text title_{this, {}, head_.rest(), look::centred(look::heading)};
  Bar process_{this, page.top(24)};
  Text desc_{this, {}, page.top(72), look::centred(look::small)};
  Stack perks_{this, Stack::down, page.rest()};
  std::vector<Text*> lines_;
};
