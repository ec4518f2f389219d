// A pool of threads for work that has its own data. Routines use it through `co_await job(f, data)`.
#pragma once

#include "std.h"

class Jobs {
 public:
  explicit Jobs(unsigned threads = 0);  // 0: as many as the device has cores, at least 4
  ~Jobs() { stop(); }

  void stop();  // waits for what has begun; what has not is dropped

  void run(std::function<void()> work);  // from any thread; starts at once unless all threads are busy

 private:
  void serve();

  std::mutex mutex_;
  std::condition_variable wake_;
  std::deque<std::function<void()>> waiting_;
  bool ending_ = false;
  std::vector<std::jthread> threads_;
};
