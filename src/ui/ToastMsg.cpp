#include "ui/ToastMsg.h"

namespace {

constexpr float kStays = 1.5f, kFades = 1;

Colour colourOf(std::string_view name) {
  if (name == "red") return look::bad;
  if (name == "green") return look::good;
  return colours::white;
}

}  // namespace

ToastMsg::ToastMsg(Parent parent) : Node(parent, Room(Place::inside({0, 120, 0, 0})).top({600, 64})) {
  text_.hide();
}

void ToastMsg::pushToast(Shell::Toast toast) {
  if (toast.text.empty()) return;
  bool takenUp = !queue_.empty() && (showing_ || delay_ >= 0);
  if (takenUp && queue_.front().text == toast.text) return begin();
  queue_.push_back(std::move(toast));
}

void ToastMsg::begin() {
  const auto& toast = queue_.front();
  text_.set(toast.text);
  text_.setStyle({.size = 24, .colour = colourOf(toast.colour), .bold = true, .align = Align::centre});
  text_.show();
  pose.tint.a = 1;
  showing_ = true;
  left_ = kStays;
}

void ToastMsg::onFrame(float dt) {
  if (queue_.empty()) return;
  if (!showing_) {
    delay_ = delay_ < 0 ? static_cast<float>(queue_.front().delay) : delay_ - dt;
    if (delay_ <= 0) begin();
    return;
  }
  left_ -= dt;
  if (left_ > 0) return;
  if (queue_.size() > 1) {
    queue_.pop_front();
    begin();
  } else if (left_ > -kFades) {
    pose.tint.a = 1 + left_ / kFades;
  } else {
    queue_.clear();
    showing_ = false;
    delay_ = -1;
    text_.hide();
  }
}

void ToastMsg::draw(Canvas& canvas) {
  if (!showing_) return;
  Size size = box().size();
  Size words = text_.measured();
  float width = std::min(size.w, words.w + 60);
  canvas.box({(size.w - width) / 2, 0, width, size.h}, look::toast, 14);
}
