#include "game/ChatPreview.h"

#include "core/ActiveX.h"

namespace {
constexpr float kTimerMax = 2.5f;  // seconds for each
constexpr size_t kMostWaiting = 50;
}  // namespace

ChatPreview::ChatPreview(Parent parent, DataEngine& i) : Node(parent, {8, 588, 430, 44}) {
  startHidden();
  name_.setStyle({.size = 14, .colour = look::accent, .bold = true});
  content_.setStyle({.size = 15, .colour = look::inkOnDark});
  i.a.newMsgReceieved.connect([this](std::string_view channel, FieldView message) {
    if (channel != "World" || !message || !this->parent()->shown()) return;
    if (queue_.size() < kMostWaiting) queue_.push_back(message.ToBSONObject());
    if (!on()) next();
  });
}

void ChatPreview::next() {
  timer_ = 0;
  show(!queue_.empty());
  if (queue_.empty()) return;
  FieldView message = queue_.front();
  nation_.set(message["SenderNation"].text());
  name_.set(plain(message["SenderName"].text()));
  content_.set(plain(message["Content"].text()));
}

void ChatPreview::onFrame(float dt) {
  if ((timer_ += dt) < kTimerMax) return;
  queue_.pop_front();
  next();
}

void ChatPreview::draw(Canvas& canvas) {
  Size size = box().size();
  canvas.box({0, 0, size.w, size.h}, look::night.faded(0.9f), 10);
}
