// On the main screen: the player's VIP level, and how far he is from the next one.
#pragma once

#include "engine/Button.h"
#include "ui/Bar.h"

class UIEngine;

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
