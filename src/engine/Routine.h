// Routines: C++20 coroutines that run at once up to their
// first wait and are looked at once a frame from then on.
//
//   Routine Palace::blink() {
//     for (int n = 0; n < 3; ++n) {
//       light.hide();
//       co_await seconds(0.2f);
//       light.show();
//       co_await seconds(0.2f);
//     }
//   }
//   start(blink());                          // in any node
//   bool done = co_await until([&] { return loaded; }, 10);
//   auto cities = co_await job(parse, std::move(raw));
//   auto tables = co_await allJobs(std::move(functions));    // side by side
//
// g++ 12 builds broken code for co_await within a larger expression or condition.
// So it stands alone, after "=", or after "co_return"; a test looks for others.
// Values in braces are made in a line before it ("array used as initializer").
#pragma once

#include "engine/Jobs.h"

class Node;
class Routines;
struct RunningRoutine;

// What a routine waits for. `over` is asked once a frame, never in the frame in which the wait began.
class Wait {
 public:
  virtual ~Wait() = default;
  virtual bool over(Routines& routines) = 0;

 protected:
  Wait() = default;
  Wait(const Wait&) = default;
  Routines& begin(RunningRoutine& running, std::coroutine_handle<> waiting);
  // Ends the wait now, outside the routines' turn in the frame. False: the routine was stopped.
  static bool goOn(RunningRoutine& running);
};

struct RoutinePromise {
  RunningRoutine* running = nullptr;
  std::coroutine_handle<> caller;  // the routine that awaits this one
  std::exception_ptr error;

  struct Finish {
    bool await_ready() noexcept { return false; }
    template <class P>
    std::coroutine_handle<> await_suspend(std::coroutine_handle<P> self) noexcept {
      auto caller = self.promise().caller;
      return caller ? caller : std::noop_coroutine();
    }
    void await_resume() noexcept {}
  };
  std::suspend_always initial_suspend() noexcept { return {}; }
  Finish final_suspend() noexcept { return {}; }
  void unhandled_exception() { error = std::current_exception(); }
};

// A routine that gives a value to the routine that awaits it. `Routine` is the one without a value.
template <class T>
class [[nodiscard]] RoutineOf {
 public:
  struct promise_type : RoutinePromise {
    std::optional<T> value;
    RoutineOf get_return_object() { return RoutineOf(Handle::from_promise(*this)); }
    template <class V>
    void return_value(V&& v) {
      value.emplace(std::forward<V>(v));
    }
    T take() { return std::move(*value); }
  };
  using Handle = std::coroutine_handle<promise_type>;

  RoutineOf(RoutineOf&& other) noexcept : handle_(std::exchange(other.handle_, {})) {}
  RoutineOf& operator=(RoutineOf&& other) noexcept {
    std::swap(handle_, other.handle_);
    return *this;
  }
  ~RoutineOf() {
    if (handle_) handle_.destroy();
  }

  bool await_ready() { return false; }
  template <class P>
  std::coroutine_handle<> await_suspend(std::coroutine_handle<P> caller) {
    handle_.promise().running = caller.promise().running;
    handle_.promise().caller = caller;
    return handle_;
  }
  T await_resume() {
    if (handle_.promise().error) std::rethrow_exception(handle_.promise().error);
    return handle_.promise().take();
  }

 private:
  friend class Routines;
  explicit RoutineOf(Handle handle) : handle_(handle) {}
  Handle handle_;
};

template <>
struct RoutineOf<void>::promise_type : RoutinePromise {
  RoutineOf get_return_object() { return RoutineOf(Handle::from_promise(*this)); }
  void return_void() {}
  void take() {}
};

using Routine = RoutineOf<void>;

// The running routines of one game.
class Routines {
 public:
  explicit Routines(class Platform& platform);
  ~Routines();

  // Runs it up to its first wait. `keep` lives as long as the routine does.
  void start(const Node& owner, Routine routine, std::shared_ptr<void> keep = nullptr);
  void beginFrame() { ++frame_; }
  void frame();                  // resumes each routine whose wait is over
  void stop(const Node& owner);  // its routines never run again
  void drop(const Node& owner);  // and what they hold is freed
  size_t count() const { return running_.size(); }

  class Platform& platform;

 private:
  friend class Wait;
  void resume(RunningRoutine& running);

  std::vector<std::unique_ptr<RunningRoutine>> running_;
  uint64_t frame_ = 0;
};

class NextFrame : public Wait {
 public:
  bool over(Routines&) override { return true; }
  bool await_ready() { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> waiting) {
    begin(*waiting.promise().running, waiting);
  }
  void await_resume() {}
};

class Until : public Wait {
 public:
  Until(std::function<bool()> condition, double limit) : condition_(std::move(condition)), limit_(limit) {}
  bool over(Routines& routines) override;
  bool await_ready() { return met_ = condition_ && condition_(); }
  template <class P>
  void await_suspend(std::coroutine_handle<P> waiting) {
    startClock(begin(*waiting.promise().running, waiting));
  }
  bool await_resume();

 private:
  void startClock(Routines& routines);

  std::function<bool()> condition_;
  double limit_, end_ = 0;
  bool met_ = false;
  std::exception_ptr error_;
};

inline NextFrame nextFrame() { return {}; }
// Goes on as soon as the condition is true; tells whether it came true within the given seconds.
template <std::predicate F>
Until until(F condition, double limit = std::numeric_limits<double>::infinity()) {
  static_assert(std::is_trivially_copyable_v<F>,
                "g++ 12 damages what a lambda made in a co_await expression holds: refer to it instead");
  return {condition, limit};
}
inline Until seconds(double time) { return {nullptr, time}; }

// Counts what the game waits for outside its own clock (jobs, requests); see Hand::advance.
class Busy {
 public:
  Busy() = default;
  explicit Busy(int& count) : count_(&count) { ++count; }
  Busy(Busy&& other) noexcept : count_(std::exchange(other.count_, nullptr)) {}
  Busy& operator=(Busy&& other) noexcept {
    std::swap(count_, other.count_);
    return *this;
  }
  ~Busy() {
    if (count_) --*count_;
  }

 private:
  int* count_ = nullptr;
};

template <class F>
class JobWait : public Wait {
 public:
  using Result = std::invoke_result_t<F&>;

  explicit JobWait(F work) : state_(std::make_shared<State>(std::move(work))) {}
  bool over(Routines&) override { return state_->done.load(std::memory_order_acquire); }
  bool await_ready() { return false; }
  template <class P>
  void await_suspend(std::coroutine_handle<P> waiting) {
    busy_ = launch(begin(*waiting.promise().running, waiting), [state = state_] {
      try {
        if constexpr (std::is_void_v<Result>) {
          state->work();
        } else {
          state->result.emplace(state->work());
        }
      } catch (...) {
        state->error = std::current_exception();
      }
      state->done.store(true, std::memory_order_release);
    });
  }
  Result await_resume() {
    busy_ = {};
    if (state_->error) std::rethrow_exception(state_->error);
    if constexpr (!std::is_void_v<Result>) return std::move(*state_->result);
  }

 private:
  struct State {
    explicit State(F f) : work(std::move(f)) {}
    F work;
    std::optional<std::conditional_t<std::is_void_v<Result>, bool, Result>> result;
    std::exception_ptr error;
    std::atomic<bool> done = false;
  };
  static Busy launch(Routines& routines, std::function<void()> work);

  std::shared_ptr<State> state_;
  Busy busy_;
};

Busy launchJob(Routines& routines, std::function<void()> work);
template <class F>
Busy JobWait<F>::launch(Routines& routines, std::function<void()> work) {
  return launchJob(routines, std::move(work));
}

// Runs the function with its own copy of the data on the pool of threads and gives its result, or throws what
// it threw. If the routine's owner is gone by then, the result is dropped.
template <class F, class... Data>
auto job(F work, Data&&... data) {
  static_assert(std::is_trivially_copyable_v<F>,
                "g++ 12 damages texts that a lambda made in a co_await expression holds: pass them as data");
  auto whole = [work, own = std::tuple<std::decay_t<Data>...>(std::forward<Data>(data)...)]() mutable {
    return std::apply(work, std::move(own));
  };
  return JobWait<decltype(whole)>(std::move(whole));
}

template <class F>
class AllJobsWait : public Wait {
 public:
  explicit AllJobsWait(std::vector<F> work) {
    for (F& one : work) jobs_.emplace_back(std::move(one));
  }
  bool over(Routines& routines) override {
    return std::ranges::all_of(jobs_, [&](auto& one) { return one.over(routines); });
  }
  bool await_ready() { return jobs_.empty(); }
  template <class P>
  void await_suspend(std::coroutine_handle<P> waiting) {
    for (auto& one : jobs_) one.await_suspend(waiting);
    begin(*waiting.promise().running, waiting);
  }
  auto await_resume() {
    std::vector<typename JobWait<F>::Result> results;
    for (auto& one : jobs_) results.push_back(one.await_resume());
    return results;
  }

 private:
  std::vector<JobWait<F>> jobs_;
};

// Runs all functions at the same time, and gives their results in the same order. They are made before the
// co_await expression: g++ 12 damages what a lambda holds that is made in one.
template <class F>
AllJobsWait<F> allJobs(std::vector<F> work) {
  return AllJobsWait<F>(std::move(work));
}
