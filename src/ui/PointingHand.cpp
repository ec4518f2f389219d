/*
 * Repeats one movement without end: a tap on a single point, or a glide from one point to another.
 */
#include "ui/PointingHand.h"

#include "engine/Platform.h"

namespace {
constexpr float kSize = 68;
constexpr Point kTip{0.28f, 0.12f};        // of its picture
constexpr float kTap = 0.9f, kWay = 1.8f;  // seconds
}  // namespace

void PointingHand::point(Point at, std::optional<Point> to) {
  // Restarts only on a change between tap and drag, so a target that moves can be followed without
  // a jerk.
  if (to.has_value() != to_.has_value()) timer_ = 0;
  at_ = at;
  to_ = to;
}

void PointingHand::onFrame(float dt) {
  timer_ = std::fmod(timer_ + dt * platform().clock.scale, to_ ? kWay : kTap);
}

void PointingHand::draw(Canvas& canvas) {
  float part = timer_ / (to_ ? kWay : kTap);
  Point tip = toLocal(at_);
  float lifted = 0;
  if (to_) {
    // Rests for the first and the last sixth of the time, 0.3 seconds each, and eases in and out
    // between.
    float way = std::clamp(part * 1.5f - 0.25f, 0.f, 1.f);
    tip = tip + (toLocal(*to_) - tip) * (way * way * (3 - 2 * way));
  } else {
    lifted = 9 * std::abs(std::sin(part * 3.14f));
  }
  Point corner = tip - kTip * kSize + Point{lifted, lifted};
  canvas.picture("hand", {corner.x, corner.y, kSize, kSize});
}
