#include "ui/ToastMsg.h"

#include "ui/CtlAudio.h"

namespace {

constexpr float kStays = 1.5f, kStaysWithSpoils = 3.5f, kGrows = 0.12f, kFades = 1, kEdge = 30;
constexpr float kHeight = 52;  // so it fits above what is below a title

}  // namespace

ToastMsg::ToastMsg(Parent parent) : Node(parent, Room(Place::inside({0, 120, 0, 0})).top({600, kHeight})) {
  text_.hide();
}

void ToastMsg::pushToast(Shell::Toast toast) {
  if (toast.text.empty()) return;
  bool takenUp = !queue_.empty() && (showing_ || delay_ >= 0);
  if (takenUp && queue_.front().text == toast.text) {
    queue_.front() = std::move(toast);  // the next victory can have brought something else
    return begin();
  }
  queue_.push_back(std::move(toast));
}

// While the player sees what he has won, only failures are told.
bool ToastMsg::mayFollow(std::ptrdiff_t place) {
  auto next = queue_.begin() + place;
  if (!above<UIEngine>().isRewarding()) return next != queue_.end();
  auto failure = std::find_if(next, queue_.end(), [](const auto& toast) { return toast.colour == "red"; });
  if (failure == queue_.end()) return false;
  std::rotate(next, failure, failure + 1);
  return true;
}

void ToastMsg::begin() {
  const auto& toast = queue_.front();
  bool isTriumph = toast.colour == "gold";
  text_.set(toast.text);
  // Red letters can't be read on dark ground, so there the ground is red.
  ground_ = toast.colour == "red" ? look::bad.faded(0.94f) : look::toast;
  text_.setColour(isTriumph ? look::accent : toast.colour == "green" ? look::good : colours::white);
  text_.show();
  spoils_.hide();
  if (toast.stars) spoils_.set(*toast.stars, toast.brought);
  showSpoils();
  relayout();
  findPlace();
  pose.tint.a = 1;
  showing_ = true;
  left_ = stays_ = toast.stars ? kStaysWithSpoils : kStays;
  if (!isTriumph) return;
  above<UIEngine>().ctlAudio.triumph();
  for (float part : {0.2f, 0.5f, 0.8f}) sparks_.burst({box().w * part, box().h / 2});
}

void ToastMsg::showSpoils() {
  const auto& toast = queue_.front();
  const bool isFree = !above<UIEngine>().activePopupUI();
  if (!toast.stars || (spoils_.on() && isFree)) return;
  spoils_.show(isFree);
  std::string stars;
  for (int n = 0; n < *toast.stars && !isFree; ++n) stars += n > 0 ? "★" : " ★";
  text_.set(toast.text + stars);
  relayout();
}

void ToastMsg::onFrame(float dt) {
  if (queue_.empty()) return;
  if (!showing_) {
    if (!mayFollow(0)) return;
    delay_ = delay_ < 0 ? static_cast<float>(queue_.front().delay) : delay_ - dt;
    if (delay_ <= 0) begin();
    return;
  }
  if (spoils_.on()) showSpoils();  // a panel can have opened
  findPlace();
  left_ -= dt;
  pose.scale = 1 - 0.15f * std::max(0.f, 1 - (stays_ - left_) / kGrows);
  if (left_ > 0) return;
  if (mayFollow(1)) {
    queue_.pop_front();
    begin();
  } else if (left_ > -kFades) {
    pose.tint.a = 1 + left_ / kFades;
  } else {
    queue_.pop_front();
    showing_ = false;
    delay_ = -1;
    text_.hide();
    spoils_.hide();
  }
}

float ToastMsg::height() const { return text_.box().h + (spoils_.on() ? spoils_.box().h : 0); }

void ToastMsg::findPlace() {
  Box wanted = box();
  wanted.h = height();
  std::optional<float> top;
  for (auto order : {ToBeRead::toast, ToBeRead::counters, ToBeRead::opened})
    if (!top) top = ToBeRead::freeTop(above<UIEngine>(), wanted, order);
  pose.move.y = top.value_or(wanted.y) - wanted.y;
}

void ToastMsg::arrange() {
  Size size = boxNow().size();
  float width = size.w - 2 * kEdge;
  const float words = std::max(size.h, text_.wish(width).h + kEdge / 2);
  giveBox(text_, {kEdge, 0, width, words});
  giveBox(spoils_, {kEdge, words, width, spoils_.wish(width).h});
}

void ToastMsg::draw(Canvas& canvas) {
  if (!showing_) return;
  const float spoils = spoils_.on() ? spoils_.wish(0).w : 0;
  float width = std::max(text_.measured().w, spoils) + 2 * kEdge;
  canvas.box({(box().w - width) / 2, 0, width, height()}, ground_, 14);
}
