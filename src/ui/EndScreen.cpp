#include "ui/EndScreen.h"

namespace {
constexpr double kLongestShown = 60;  // a download takes its time, which nobody has to count
}

EndScreen::EndScreen(Parent parent) : Piece(parent) { bar_.hide(); }

void EndScreen::setButton(Words caption, Button::Action act) {
  button_.setCaption(std::move(caption));
  button_.action = std::move(act);
}

void EndScreen::setProgress(double ratio) {
  bar_.set(ratio);
  bar_.show();
}

void EndScreen::setTime(double seconds) {
  left_ = std::max(0., seconds);
  time_.show(left_ <= kLongestShown && !ended_);
}

void EndScreen::exit() {
  if (std::exchange(ended_, true)) return;
  button_.setInteractable(false);
  u.exitWanted();
}

void EndScreen::onFrame(float dt) {
  setTime(left_ - dt);
  if (left_ <= 0) exit();
}

void EndScreen::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.shade({0, 0, size.w, size.h}, look::night, look::night * Colour{0.6f, 0.6f, 0.6f});
}
