/*
 * Dissolves a greeting in the player's language in and out again, then destroys itself.
 */
#include "ui/AnimWelcome.h"

#include "engine/Platform.h"

void AnimWelcome::onShown() {
  timer_ = 0;
  picture_.way = Fill::dissolve;
  picture_.setFill(0);
  picture_.set("welcome" + std::string(i.lng.lngName()));
}

void AnimWelcome::onFrame(float dt) {
  constexpr float kDelay = 0.5f, kDissolve = 1.5f, kShow = 2;  // seconds
  timer_ += dt * platform().clock.scale;
  // coming passes 1 at 2 seconds; going starts at 4 and reaches 1 at 5.5.
  float coming = (timer_ - kDelay) / kDissolve, going = coming - 1 - kShow / kDissolve;
  picture_.setFill(std::min(coming, 1 - going));
  picture_.pose.scale = 0.85f + 0.05f * std::min(timer_, 3.f);
  if (going >= 1) destroy();
}
