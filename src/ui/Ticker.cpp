#include "ui/Ticker.h"

#include "engine/Platform.h"
#include "storage/Database.h"

Ticker::Ticker(Parent parent, Place place, Rules rules) : Piece(parent, place), rules_(rules) {
  Room strip(Place::inside({12, 0, 0, 0}), 0);
  off_.place(strip.right(rules_.canBeSwitchedOff ? Size{look::touch, look::touch} : Size{12, 0}));
  text_.place(strip.rest());
  text_.speed = 90;
  off_.picture = "close";
  off_.face = colours::clear;
  off_.margin = 16;
  off_.show(rules_.canBeSwitchedOff);
  toaster_.hide();
}

void Ticker::toast(std::string msg, std::string label, int repeatTimes) {
  if (msg.empty() || (rules_.oncePerLabel && toastRecord_.contains(label))) return;
  if (rules_.canBeSwitchedOff && i.d.db["playerInfo"]["helpDisable"].HasField(label)) return;
  toastRecord_.insert(label);
  toastQueue_.push_back({std::move(msg), std::move(label), repeatTimes});
}

void Ticker::emptyToast() {
  toastQueue_.clear();
  toaster_.hide();
}

void Ticker::disableHelp() {
  if (!isToasting()) return;
  Field playerInfo = i.d.db["playerInfo"];
  if (!playerInfo["helpDisable"].IsObject()) playerInfo["helpDisable"] = DataTree::obj();
  playerInfo["helpDisable"][toastQueue_.front().label] = true;
  text_.hurryAway();
}

void Ticker::onFrame(float) {
  if (isToasting()) {
    if (!text_.scrollFinished()) return;
    toastQueue_.pop_front();
    if (off_.shown()) platform().pointer.changed(off_);  // a second tap isn't meant for what comes next
  } else if (rules_.first && rules_.first->isToasting()) {
    return;
  }
  if (!toastQueue_.empty()) text_.play(toastQueue_.front().msg, toastQueue_.front().repeatTimes);
  toaster_.show(!toastQueue_.empty());
}
