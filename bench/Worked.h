#pragma once

#include <ctime>

// Seconds for which this thread has had a processor: the machine may be busy with other things.
inline double worked() {
  timespec time{};
  clock_gettime(CLOCK_THREAD_CPUTIME_ID, &time);
  return static_cast<double>(time.tv_sec) + static_cast<double>(time.tv_nsec) * 1e-9;
}
