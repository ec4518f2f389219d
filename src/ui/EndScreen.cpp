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

// A long message takes all the room that there is.
void EndScreen::arrange() {
  constexpr float kWidth = 660, kMessage = 190, kAround = 250, kEdge = 16;
  const Size all = boxNow().size();
  const float message = std::clamp(message_.wish(kWidth * widening()).h, kMessage,
                                   std::max(kMessage, all.h - kAround - 2 * kEdge));
  Room middle = Place::inside().middle({kWidth, message + kAround});
  for (auto [part, place] :
       std::initializer_list<std::pair<Node*, Place>>{{&picture_, middle.top({80, 80})},
                                                      {&message_, middle.top(message)},
                                                      {&bar_, middle.top({400, 22})},
                                                      {&button_, middle.top({260, look::line})},
                                                      {&time_, middle.top(28)}})
    giveBox(*part, place.in(all, widening()));
}

void EndScreen::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.shade({0, 0, size.w, size.h}, look::night, look::night * Colour{0.6f, 0.6f, 0.6f});
}
