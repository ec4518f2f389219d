// Work that is done every few seconds. Time beyond the period is dropped, so a long frame does it once.
#pragma once

#include "std.h"

class Interval {
 public:
  // It is first due `passed` seconds earlier than a whole period from now.
  explicit Interval(double period, double passed = 0) : period(period), passed_(passed) {}

  double period;

  bool due(double dt) {
    if (passed_ < period) {
      passed_ += dt;
      return false;
    }
    passed_ = 0;
    return true;
  }
  void restart(double passed = 0) { passed_ = passed; }

 private:
  double passed_;
};
