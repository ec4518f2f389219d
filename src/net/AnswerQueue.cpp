/*
 * Starts at most one answer in each update. The queue keeps just a weak pointer to the token, so
 * the token expires when its last holder drops it.
 */
#include "net/AnswerQueue.h"

#include "engine/Platform.h"

namespace {
constexpr double kLongest = 30;
}

void AnswerQueue::add(Handler handler, std::shared_ptr<void> held) {
  waiting_.push_back({std::move(handler), std::move(held)});
}

void AnswerQueue::update() {
  time_ += Platform::step;
  if (current_ && !handled_.expired()) {
    if (time_ < kLongest) return;
    platform_.log.fail(name_ + " 处理 出现执行超时，强行结束");
  }
  current_.reset();
  if (waiting_.empty()) return;

  current_ = std::move(waiting_.front());
  waiting_.pop_front();
  time_ = 0;
  Handled token = std::make_shared<char>();
  handled_ = token;
  platform_.guard("answer", [&] { current_->handler(std::move(token)); });
  // A handler that kept no token is done already, so what was held for it is released now and not
  // a step later.
  if (handled_.expired()) current_.reset();
}
