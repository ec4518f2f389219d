// Work of a panel that is done when it is shown, and every few seconds from then on:
//
//   Every second{this, 1, [this] { redraw(); }};
#pragma once

#include "core/Interval.h"
#include "engine/Node.h"

class Every : public Node {
 public:
  Every(Parent parent, double seconds, std::function<void()> work)
      : Node(parent), work_(std::move(work)), due_(seconds) {}

 protected:
  void onShown() override {
    due_.restart();
    work_();
  }
  void onFrame(float dt) override {
    if (due_.due(dt)) work_();
  }

 private:
  std::function<void()> work_;
  Interval due_;
};
