// Lets what it lies on fade when it has been seen for a while. Then that is hidden, or goes for good.
#pragma once

#include "engine/Platform.h"

class AnimFadeOut : public Node {
 public:
  enum End { hides, removes };
  explicit AnimFadeOut(Parent parent, float stillTime = 2, float fadeTime = 0.7f, End end = hides)
      : Node(parent), stillTime_(stillTime), fadeTime_(fadeTime), end_(end) {}

 protected:
  void onShown() override { show(0); }
  void onFrame(float dt) override {
    show(timer_ + dt * platform().clock.scale);
    if (timer_ >= stillTime_ + fadeTime_) end_ == hides ? parent()->hide() : parent()->destroy();
  }

 private:
  void show(float time) {
    timer_ = time;
    parent()->pose.tint.a = std::clamp((stillTime_ + fadeTime_ - timer_) / fadeTime_, 0.f, 1.f);
  }

  const float stillTime_, fadeTime_;  // seconds
  const End end_;
  float timer_ = 0;
};
