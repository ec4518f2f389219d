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
  Button minus_{this, "−", [this] { --lvIndex_; }, head_.left(look::touch)};
  Button plus_{this, "+", [this] { ++lvIndex_; }, head_.right(look::touch)};
  Text title_{this, {}, head_.rest(), look::centred(look::heading)};
  Bar process_{this, page.top(24)};
  Text desc_{this, {}, page.top(92), look::centred(look::small)};
  Stack perks_{this, Stack::down, page.rest()};
  std::vector<Text*> lines_;
};

// On the main screen: the player's level, and how far he is from the next one.
class BtnVIP : public Button {
 public:
  BtnVIP(Parent parent, Place place);

 protected:
  void update() override;
  void arrange() override;
  void draw(Canvas& canvas) override;

 private:
  UIEngine& u;
  Bar process_{this, {}, look::accent, look::nightLight};
};

// Over everything else, when the player has reached a new level.
class VIPBadge : public Node {
 public:
  explicit VIPBadge(Parent parent);

  void rise(int level);

 protected:
  void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }

 private:
  Image star_{this, "VIPPoints", {12, 12, 56, 56}};
  Text level_{this, {}, {76, 0, 192, 80}, look::title};
};
