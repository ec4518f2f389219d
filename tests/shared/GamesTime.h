// The time of a test's server is that of the games that are played on it, so that nothing depends on how fast the
// machine is. Whoever plays takes it along, and nobody is more than a frame behind: games side by side count once.
// Until the first one begins, it is the machine's.
#pragma once

#include "engine/Hand.h"

class GamesTime {
 public:
  int64_t now() const {
    std::lock_guard lock(mutex_);
    return kBegin + (played_ ? std::llround(*played_ * 1000) : machine());
  }

  void follow(Hand& game) {
    game.onFrame = [this, at = 0.](double dt) mutable {
      std::lock_guard lock(mutex_);
      if (!played_) played_ = static_cast<double>(machine()) / 1000;
      at = *played_ = std::max(*played_, at + dt);
    };
  }

 private:
  // Each test begins on the same day, at eight in the morning, with a new round of the arenas.
  static constexpr int64_t kBegin = 1'800'000'000'000;
  int64_t machine() const { return Clock().utc() - begin_; }

  const int64_t begin_ = Clock().utc();
  mutable std::mutex mutex_;
  std::optional<double> played_;  // seconds
};
