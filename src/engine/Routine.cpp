#include "engine/Routine.h"

#include "engine/Platform.h"

struct RunningRoutine {
  Routines& routines;
  const Node& owner;
  std::shared_ptr<void> keep;  // outlives the body
  Routine body;
  std::coroutine_handle<> next = {};  // the innermost routine, which is waiting
  Wait* wait = nullptr;
  uint64_t since = 0;
  bool over = false;
};

Routines& Wait::begin(RunningRoutine& running, std::coroutine_handle<> waiting) {
  running.next = waiting;
  running.wait = this;
  running.since = running.routines.frame_;
  return running.routines;
}

bool Wait::goOn(RunningRoutine& running) {
  if (running.over) return false;
  running.routines.resume(running);
  return true;
}

void Until::startClock(Routines& routines) { end_ = routines.platform.clock.seconds() + limit_; }

bool Until::over(Routines& routines) {
  try {
    if (condition_ && condition_()) return met_ = true;
  } catch (...) {
    error_ = std::current_exception();  // the routine that waits gets it
    return true;
  }
  return routines.platform.clock.seconds() >= end_;
}

bool Until::await_resume() {
  if (error_) std::rethrow_exception(error_);
  return met_;
}

Busy launchJob(Routines& routines, std::function<void()> work) {
  routines.platform.jobs.run(std::move(work));
  return routines.platform.busy();
}

Routines::Routines(Platform& platform) : platform(platform) {}
Routines::~Routines() = default;

void Routines::start(const Node& owner, Routine routine, std::shared_ptr<void> keep) {
  auto running = std::make_unique<RunningRoutine>(*this, owner, std::move(keep), std::move(routine));
  auto body = running->body.handle_;
  body.promise().running = running.get();
  running->next = body;
  resume(*running);
  // One that ended its owner meanwhile goes no further.
  if (!running->over && !owner.gone()) running_.push_back(std::move(running));
}

void Routines::resume(RunningRoutine& running) {
  running.next.resume();
  auto body = running.body.handle_;
  if (!body.done()) return;
  running.over = true;
  platform.guard("routine", [&] {
    if (body.promise().error) std::rethrow_exception(body.promise().error);
  });
}

void Routines::frame() {
  // Routines that start meanwhile are added at the end and have their first look in the next frame.
  for (size_t i = 0; i < running_.size(); ++i) {
    RunningRoutine* running = running_[i].get();
    if (!running || running->over || running->since == frame_) continue;
    if (running->wait->over(*this) && !running->over) resume(*running);
  }
  // What ended goes last: the objects that it holds may start others.
  auto ended = std::stable_partition(running_.begin(), running_.end(),
                                     [](auto& running) { return running && !running->over; });
  std::vector going(std::make_move_iterator(ended), std::make_move_iterator(running_.end()));
  running_.erase(ended, running_.end());
}

void Routines::stop(const Node& owner) {
  for (auto& running : running_)
    if (running && &running->owner == &owner) running->over = true;
}

void Routines::drop(const Node& owner) {
  // By number, as the objects that one holds may start others.
  for (size_t i = 0; i < running_.size(); ++i)
    if (running_[i] && &running_[i]->owner == &owner) std::exchange(running_[i], nullptr);
}
