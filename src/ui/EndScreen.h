// The last screen of a game that can't go on: tells why, and ends it after a while.
#pragma once

#include "engine/Button.h"
#include "engine/Cover.h"

class UIEngine;

class EndScreen : public Cover {
 public:
  EndScreen(Parent parent, UIEngine& u);

  void setMessage(std::string message) { message_.set(std::move(message)); }

  bool onBack() override {
    exit_.press();
    return true;
  }

 protected:
  void onShown() override;
  void onFrame(float dt) override;

 private:
  UIEngine& u_;
  float left_ = 0;
  Text message_{this, "", {180, 190, 600, 160}};
  Button exit_{this, "", {}, {370, 380, 220, 56}};
};
