/*
 * Pauses at an item, then glides to the next, turning round at either end; with fewer than two
 * items shown it stays at the start.
 */
#include "ui/ScrollRectAutoPlay.h"

void ScrollRectAutoPlay::choose(int activeChildCount) {
  // Needs at least two items, or the division below would be by zero.
  int last = activeChildCount - 1;
  if (currentIndex_ >= last) up_ = true;
  if (currentIndex_ <= 0) up_ = false;
  currentIndex_ = std::clamp(currentIndex_ + (up_ ? -1 : 1), 0, last);
  // Position 1 is the first item and 0 the last: the second of three is at 0.5.
  targetPosition_ = 1 - static_cast<float>(currentIndex_) / static_cast<float>(last);
  moving_ = true;
}

void ScrollRectAutoPlay::onFrame(float dt) {
  ScrollView::onFrame(dt);
  auto shown = std::ranges::count_if(content.children(), [](Node* child) { return child->on(); });
  if (shown <= 1) return toStart();
  if (!moving_) {
    timer_ += dt;
    if (timer_ >= cycleTime) choose(static_cast<int>(shown));
    return;
  }
  constexpr double kBrakesWithin = 0.15, kSlowest = 0.2;
  double left = targetPosition_ - position();
  // Slows down near the target, but never below a fifth, so that it arrives.
  double speed = speedPS * std::clamp(std::abs(left) / kBrakesWithin, kSlowest, 1.);
  double step = std::min(speed * dt, std::abs(left));
  setPosition(position() + static_cast<float>(left < 0 ? -step : step));
  if (std::abs(left) > step) return;
  setPosition(targetPosition_);
  moving_ = false;
  timer_ = 0;
}
