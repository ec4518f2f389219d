// A scroll view that steps through its items by itself: a pause at each, from the first to the last and back.
#pragma once

#include "engine/ScrollView.h"

class ScrollRectAutoPlay : public ScrollView {
 public:
  explicit ScrollRectAutoPlay(Parent parent, Place place = {}) : ScrollView(parent, place) {}

  double cycleTime = 5;  // seconds at each item
  double speedPS = 2;    // parts of the whole list a second

 protected:
  void onFrame(float dt) override;

 private:
  void choose(int activeChildCount);

  double timer_ = 0;
  bool moving_ = false, up_ = false;
  int currentIndex_ = 0;
  float targetPosition_ = 1;
};
