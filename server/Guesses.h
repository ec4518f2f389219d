// Who tries out passwords is slowed down: after some wrong ones he waits longer with each.
#pragma once

#include "std.h"

class GameTime;

class Guesses {
 public:
  explicit Guesses(GameTime& time) : time_(time) {}

  // `who` is whatever is to be counted together: an account, an address.
  bool mustWait(const std::string& who) const;
  void wrong(const std::string& who);
  void right(const std::string& who) { counts_.erase(who); }

 private:
  struct Count {
    int wrong = 0;
    int64_t until = 0;  // he waits
  };
  GameTime& time_;
  std::map<std::string, Count> counts_;
};
