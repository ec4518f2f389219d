// Tells developers how long each stage of the start took: the time since the one before.
#pragma once

#include "core/DataEngine.h"
#include "core/StartOptions.h"
#include "engine/Platform.h"

class TimeTrace {
 public:
  explicit TimeTrace(const DataEngine& i) : i_(i) {}

  void stage(std::string_view name) {
    auto now = std::chrono::steady_clock::now();
    std::chrono::duration<double, std::milli> taken = now - std::exchange(since_, now);
    if (i_.options.allowDebug)
      i_.platform.log.info("TIMETRACE -------- ", name, " 用时 ", roundEven(taken.count()), " milli sec");
  }

 private:
  const DataEngine& i_;
  std::chrono::steady_clock::time_point since_ = std::chrono::steady_clock::now();
};
