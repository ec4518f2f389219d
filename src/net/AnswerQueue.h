// Answers of a server on their way to those who asked, in order and one at a time: the next one waits until
// the last is handled, but for 30 seconds at most.
#pragma once

#include "std.h"

class Platform;

// While somebody holds it, the answer is being handled. A handler
// drops it when it returns, or hands it on to a routine or a job.
using Handled = std::shared_ptr<const void>;

class AnswerQueue {
 public:
  AnswerQueue(Platform& platform, std::string name) : platform_(platform), name_(std::move(name)) {}

  using Handler = std::function<void(Handled)>;
  // `held` is released when the answer is handled.
  void add(Handler handler, std::shared_ptr<void> held = nullptr);
  void update();  // in each fixed step

 private:
  struct Answer {
    Handler handler;
    std::shared_ptr<void> held;
  };

  Platform& platform_;
  const std::string name_;  // for the log
  std::deque<Answer> waiting_;
  std::optional<Answer> current_;
  std::weak_ptr<const void> handled_;  // what is left of the current one's token
  double time_ = 0;
};
