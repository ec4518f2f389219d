// The gate in front of saves: it lets one routine through in each fixed step, as that step's
// first act, while fewer than 18 places are taken.
//
//   auto place = co_await nucleus.place();  // free again when the object goes
//   co_await job(...);
#pragma once

#include "engine/Routine.h"

class Nucleus {
 public:
  static constexpr int maxThread = 18;

  using Place = Busy;
  auto place() { return Waiting(*this); }

  void update();  // the first act of each fixed step
  bool idle() const { return waiting_.empty() && taken_ == 0; }

 private:
  class Waiting : public Wait {
   public:
    explicit Waiting(Nucleus& nucleus) : nucleus_(nucleus) {}
    Waiting(const Waiting&) = delete;
    ~Waiting() override { std::erase(nucleus_.waiting_, this); }

    bool over(Routines&) override { return false; }
    bool await_ready() { return false; }
    template <class P>
    void await_suspend(std::coroutine_handle<P> waiting) {
      running_ = waiting.promise().running;
      begin(*running_, waiting);
      nucleus_.waiting_.push_back(this);
    }
    Place await_resume() { return Place(nucleus_.taken_); }
    bool letThrough() { return goOn(*running_); }

   private:
    Nucleus& nucleus_;
    RunningRoutine* running_ = nullptr;
  };

  std::deque<Waiting*> waiting_;  // in the order in which they came
  int taken_ = 0;
};
