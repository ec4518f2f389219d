// For work that mostly waits, as for the disk: several threads do it side by side.
#pragma once

#include <future>

#include "std.h"

// Does the work for each of them, with so many threads, or with those that can be started. False: it failed for one;
// those that had not begun are left out then. When this returns, nothing is under way any more.
template <class All, class Work>
bool sideBySide(const All& all, size_t threads, const Work& work) {
  std::mutex mutex;
  auto next = all.begin();
  bool works = true;
  auto serve = [&] {
    std::unique_lock lock(mutex);
    while (works && next != all.end()) {
      const auto& one = *next++;
      lock.unlock();
      const bool done = work(one);
      lock.lock();
      works = works && done;
    }
  };
  std::vector<std::future<void>> others;
  try {
    while (others.size() + 1 < std::min(threads, all.size()))
      others.push_back(std::async(std::launch::async, serve));
  } catch (const std::system_error&) {  // the machine has no more
  }
  serve();
  for (auto& other : others) other.get();
  return works;
}
