/*
 * Queues world messages and shows the front one until its time is up, then next() takes the
 * following one. Messages that come while the parent is hidden are dropped, not queued.
 */
#include "game/ChatPreview.h"

#include "core/ActiveX.h"
#include "engine/Utf8.h"

namespace {

constexpr float kTimerMax = 2.5f;  // seconds for each
constexpr size_t kMost = 5;        // what is older is no news any more
constexpr size_t kMostLetters = 90;

std::string shortened(const std::string& text) {
  std::u32string letters = toLetters(text);
  if (letters.size() <= kMostLetters) return text;
  return toUtf8(letters.substr(0, kMostLetters)) + "…";
}

}  // namespace

ChatPreview::ChatPreview(Parent parent, Place place) : Piece(parent, place) {
  plate_.hide();
  i.a.newMsgReceieved.connect([this](std::string_view channel, FieldView message) {
    if (channel != "World" || !message || !this->parent()->shown()) return;
    queue_.push_back(message.ToBSONObject());
    // The front message is on the screen, so the oldest waiting one goes instead.
    if (queue_.size() > kMost) queue_.erase(queue_.begin() + 1);
    // A size of one means that nothing was showing, so this message starts at once.
    if (queue_.size() == 1) next();
  });
}

void ChatPreview::next() {
  timer_ = 0;
  plate_.show(!queue_.empty());
  if (queue_.empty()) return;
  FieldView message = queue_.front();
  sender_.set({.nation = message["SenderNation"].text(),
               .name = message["SenderName"].text(),
               .vip = toInt(message["SenderVIPLv"].GetNumber())});
  content_.set(plain(shortened(message["Content"].text())));
}

void ChatPreview::onFrame(float dt) {
  if (queue_.empty()) return;
  plate_.show(!u.isBroadcasting());
  // While the plate is hidden the timer is not advanced, so the message keeps its remaining time.
  if (!plate_.on() || (timer_ += dt) < kTimerMax) return;
  queue_.pop_front();
  next();
}
