// Covers the game while the device shows what the player shares, upright; then the picture turns back.
#pragma once

#include "engine/Cover.h"

class CtlProtraitMask : public Cover {
 public:
  explicit CtlProtraitMask(Parent parent);

  void share();                        // covers the game and turns the picture
  void shared() { sharing_ = false; }  // the device has done it

 protected:
  void onFrame(float dt) override;

 private:
  void reset();

  bool sharing_ = false, wasAway_ = false;
  int activeFrames_ = 0;
  float idleTimer_ = 0;
};
