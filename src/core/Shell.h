// What the rules of the game want of the screen. `UIEngine`
// does it in its next frame, so no rule knows a panel.
#pragma once

#include "core/About.h"
#include "core/Good.h"
#include "std.h"

// Names a panel from any floor: the line `class CtlShopUI;` is enough.
using PanelKey = const void*;
template <class Panel>
PanelKey panelKey() {
  static const char key = 0;
  return &key;
}

// While somebody holds one, a cover keeps the player from pressing anything.
class Waiting {
 public:
  Waiting() = default;
  explicit Waiting(std::shared_ptr<int> count) : count_(std::move(count)) { ++*count_; }
  Waiting(Waiting&&) noexcept = default;
  Waiting& operator=(Waiting&& other) noexcept {
    std::swap(count_, other.count_);
    return *this;
  }
  ~Waiting() {
    if (count_) --*count_;
  }
  void end() { Waiting gone = std::move(*this); }

 private:
  std::shared_ptr<int> count_;
};

class Shell {
 public:
  struct Toast {
    std::string text, colour = "normal";  // "red": a failure, "green": a success, "gold": a triumph
    double delay = 0;                     // seconds
    std::optional<int> stars = {};        // of a battle,
    std::vector<Lot> brought = {};        // and what has come of it
  };

  void toast(std::string text, std::string_view colour = "normal", double delay = 0) {
    toasts.push_back({.text = std::move(text), .colour = std::string(colour), .delay = delay});
  }
  // A line for each thing that was gained.
  void fastToast(std::string text) { fastToasts.push_back(std::move(text)); }
  // What was gained together. The reward popup shows one list after the other.
  struct Rewards {
    std::vector<Lot> lots;
    std::string chest = {};  // the picture of what it came out of
  };
  // A message to everybody, and help with what the player sees. They pass over the screen.
  struct Passing {
    std::string text, label;
    int times = 2;
  };
  void broadcast(std::string text, std::string label, int times = 2) {
    broadcasts.push_back({std::move(text), std::move(label), times});
  }
  void help(std::string text, std::string label, int times = 2) {
    helps.push_back({std::move(text), std::move(label), times});
  }
  Waiting wait() const { return Waiting(waiting_); }
  bool waiting() const { return *waiting_ > 0; }
  // Opens it as the one popup, for something if need be.
  template <class Panel>
  void open(About about = {}) {
    panels.emplace_back(panelKey<Panel>(), std::move(about));
  }
  // Leads to an arena of the real-time map, or back to the city. Of two wishes the later one counts.
  void enterRTS(std::string uaid) { rts = std::move(uaid); }
  void exitRTS() { rts = ""; }

  // Taken by `UIEngine`.
  std::vector<Toast> toasts;
  std::vector<std::string> fastToasts;
  std::vector<Rewards> rewards;
  std::vector<Passing> broadcasts, helps;
  std::vector<std::pair<PanelKey, About>> panels;
  std::optional<std::string> rts;

 private:
  std::shared_ptr<int> waiting_ = std::make_shared<int>(0);
};
