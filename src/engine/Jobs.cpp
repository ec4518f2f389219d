/*
 * Worker threads share one queue under one mutex and take the work in the order in which it came.
 */
#include "engine/Jobs.h"

Jobs::Jobs(unsigned threads) {
  if (threads == 0) threads = std::max(4u, std::thread::hardware_concurrency());
  for (unsigned i = 0; i < threads; ++i) threads_.emplace_back([this] { serve(); });
}

void Jobs::stop() {
  {
    std::lock_guard lock(mutex_);
    ending_ = true;
    waiting_.clear();
  }
  wake_.notify_all();
  // Destroying the threads joins them. The lock must be free by then, because each needs it to see
  // `ending_` and leave.
  threads_.clear();
}

void Jobs::run(std::function<void()> work) {
  {
    std::lock_guard lock(mutex_);
    if (ending_) return;
    waiting_.push_back(std::move(work));
  }
  wake_.notify_one();
}

void Jobs::serve() {
  std::unique_lock lock(mutex_);
  while (true) {
    wake_.wait(lock, [this] { return ending_ || !waiting_.empty(); });
    if (ending_) return;
    auto work = std::move(waiting_.front());
    waiting_.pop_front();
    lock.unlock();
    work();
    work = nullptr;  // what it holds goes outside the lock
    lock.lock();
  }
}
