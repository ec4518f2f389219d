#include "ui/CtlProtraitMask.h"

#include "engine/Look.h"
#include "engine/Platform.h"

namespace {
constexpr int kFrames = 5;  // the device is still turning in the first ones
constexpr float kLongest = 5;
}  // namespace

CtlProtraitMask::CtlProtraitMask(Parent parent) : Cover(parent, look::night) { startHidden(); }

void CtlProtraitMask::share() {
  sharing_ = true;
  wasAway_ = false;
  activeFrames_ = 0;
  idleTimer_ = 0;
  platform().device.orientation = Device::Orientation::portrait;
  show();
}

void CtlProtraitMask::onFrame(float dt) {
  bool focused = platform().device.focused();
  wasAway_ = wasAway_ || !focused;
  idleTimer_ += dt;
  if (!sharing_ || (wasAway_ && focused)) ++activeFrames_;
  if (activeFrames_ >= kFrames || idleTimer_ >= kLongest) reset();
}

void CtlProtraitMask::reset() {
  sharing_ = false;
  platform().device.orientation = Device::Orientation::landscape;
  hide();
}
