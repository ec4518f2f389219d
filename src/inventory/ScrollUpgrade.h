// Three copies of a scroll can become one of the next level. That takes money and time, and from the second level
// on it can fail: then the copies are back. One upgrade can run at a time.
#pragma once

#include "core/Cost.h"
#include "core/Refusal.h"
#include "core/TimedWork.h"

inline constexpr TimedWork kScrollUpgrade{"upgrading", "harvestTime", &SyncMarks::setScrollUpgrade};

class ScrollUpgrade {
 public:
  static constexpr int lastLevel = 5;

  explicit ScrollUpgrade(DataEngine& i) : i_(i) {}

  Cost cost(const std::string& scroll, int level) const;  // of the copies' level
  Value seconds(const std::string& scroll, int level) const;
  static float chance(int level);  // 0: there is no higher one

  struct Running {
    std::string scroll;
    int level;
  };
  std::optional<Running> running() const;

  Refusal whyNotStart(const std::string& scroll, int level) const;
  Refusal start(const std::string& scroll, int level);
  void frame();

 private:
  void settle();

  DataEngine& i_;
  // What has come of the last one. The player hears of it when it is on disk, so that nobody draws twice.
  struct Outcome {
    bool isGood;
    std::function<bool()> isSaved;
  };
  std::optional<Outcome> outcome_;
};
