/*
 * Checks routines, which run inside the frames of the game, and jobs, which run on other threads
 * and hand their results back to a routine. A routine belongs to the node that started it and ends
 * with that node, wherever it is waiting. Most tests collect what happened in a string or a
 * counter and move time by hand; tests with jobs settle first, so that the results are in.
 */
#include "engine/Routine.h"

#include "tests/shared/TestPlatform.h"

namespace {

TEST(Routine, RunsAtOnceToItsFirstWaitAndThenOnceAFrame) {
  TestPlatform p;
  std::string story;
  p.game.start([&]() -> Routine {
    story += 'a';
    co_await nextFrame();
    story += 'b';
    co_await nextFrame();
    story += 'c';
  });
  // The first part has run inside start(), before any frame.
  EXPECT_EQ(story, "a");
  p.frame(0);
  EXPECT_EQ(story, "ab");
  p.frame(0);
  EXPECT_EQ(story, "abc");
  // A routine that ran to its end is no longer kept.
  EXPECT_EQ(p.routines.count(), 0u);
}

TEST(Routine, WaitsForTimeConditionsAndOthers) {
  TestPlatform p;
  Hand hand(p);
  bool ready = false;
  std::string story;
  // Returns a value to the routine that awaits it, or throws into it, in both cases after a
  // second.
  auto answer = [&](int n) -> RoutineOf<int> {
    co_await seconds(1);
    if (n < 0) throw std::runtime_error("negative");
    co_return n * 2;
  };
  p.game.start([&]() -> Routine {
    story += std::to_string(co_await answer(21));
    // With a limit, until answers false when the time runs out; without one it waits on until the
    // condition holds.
    bool met = co_await until([&] { return ready; }, 1);
    story += met ? " met" : " late";
    met = co_await until([&] { return ready; });
    story += met ? " met" : " late";
    try {
      co_await answer(-1);
    } catch (const std::exception& error) {
      story += std::string(" ") + error.what();
    }
  });
  hand.advance(0.9);
  EXPECT_EQ(story, "");
  hand.advance(0.2);
  EXPECT_EQ(story, "42");
  hand.advance(1.1);
  EXPECT_EQ(story, "42 late");
  ready = true;
  // The condition is met at once, and the remaining time covers the second that answer(-1) waits
  // before it throws.
  hand.advance(1.2);
  EXPECT_EQ(story, "42 late met negative");
}

// A node whose routine cleans up in one of its members.
class Owner : public Node {
 public:
  // Starts one routine that waits for good and one whose job is likely still under way when the
  // node is destroyed. Neither may go on after that.
  Owner(Parent parent, std::string& told) : Node(parent), told_(told) {
    start(work());
    start([this]() -> Routine {
      co_await job([] {
        std::this_thread::sleep_for(std::chrono::milliseconds(20));
        return std::make_unique<int>(1);
      });
      story_ += "never";
    });
  }
  // Hands over the story as it stands when the destructor begins. It already has to contain
  // "clean", so the routines must have ended before this point.
  ~Owner() override { told_ += story_; }

 private:
  Routine work() {
    // A local of the routine, destroyed with it while it waits. It writes to a member, which must
    // therefore still be alive.
    struct CleanUp {
      std::string& story;
      ~CleanUp() { story += "clean"; }
    } cleanUp{story_};
    co_await until([] { return false; });
  }
  std::string& told_;
  // The length forces the text onto the heap, so a write after the member's end would touch freed
  // memory.
  std::string story_ = "a story too long for the string itself: ";
};

TEST(Routine, EndsWithItsNodeBeforeTheMembersDoAndNotWhenItIsHidden) {
  TestPlatform p;
  std::string told;
  auto& owner = p.game.make<Owner>(told);
  owner.hide();
  p.frame(0);
  // Hiding the owner ends neither routine.
  EXPECT_EQ(p.routines.count(), 2u);
  owner.destroy();
  p.frame(0);
  EXPECT_EQ(told, "a story too long for the string itself: clean");
  EXPECT_EQ(p.routines.count(), 0u);
}

TEST(Routine, ThatEndsItsOwnerGoesNoFurther) {
  TestPlatform p;
  auto& owner = p.game.make<Node>();
  int steps = 0;
  owner.start([&]() -> Routine {
    ++steps;
    // The call returns as usual and the routine runs on to its next wait, from which it does not
    // come back.
    owner.destroy();
    co_await nextFrame();
    ++steps;
  });
  p.frame(0);
  EXPECT_EQ(steps, 1);
}

// A guard object that tells of its end, as those of requests do.
struct StartsOthers {
  Node& node;
  int& started;
  ~StartsOthers() {
    for (int i = 0; i < 20; ++i)
      node.start([&count = started]() -> Routine {
        // The count is captured as a reference of its own and not through the guard, which is gone
        // when this goes on.
        co_await nextFrame();
        ++count;
      });
  }
};

TEST(Routine, WhatOneHoldsMayStartOthersWhenItGoes) {
  TestPlatform p;
  int started = 0;
  for (int i = 0; i < 3; ++i) {
    auto& owner = p.game.make<Node>();
    owner.start([&]() -> Routine {
      StartsOthers guard{p.game, started};
      co_await until([] { return false; });
    });
    owner.destroy();
  }
  p.frame(0);
  p.frame(0);
  // Three guards start 20 routines each.
  EXPECT_EQ(started, 60);
}

TEST(Routine, AnErrorEndsOneRoutineAndIsLogged) {
  TestPlatform p;
  int frames = 0;
  p.game.start([]() -> Routine {
    co_await nextFrame();
    throw std::runtime_error("lost");
  });
  p.game.start([&]() -> Routine {
    while (true) {
      co_await nextFrame();
      ++frames;
    }
  });
  p.frame(0);
  p.frame(0);
  // The second routine gets both frames, though the first one throws in the first of them.
  EXPECT_EQ(frames, 2);
  EXPECT_NE(p.errors().find("lost"), std::string::npos);
}

TEST(JobThreads, ResultsAndErrorsComeBackAndTheClockWaitsForThem) {
  TestPlatform p;
  Hand hand(p);
  std::vector<int> results;
  int posted = 0;
  for (int i = 0; i < 20; ++i) {
    p.game.start([&, i]() -> Routine {
      try {
        int result = co_await job([i, &p, &posted] {
          // Uneven delays make the jobs end out of order, so the results are counted and not
          // compared by place.
          std::this_thread::sleep_for(std::chrono::milliseconds(i % 4));
          // The counter is a plain int that 20 jobs ask to raise, which works because posted calls
          // run on the game's thread. It is posted before the error, so the seventh job counts
          // too.
          p.post([&posted] { ++posted; });
          if (i == 7) throw std::runtime_error("seven");
          return i;
        });
        results.push_back(result);
      } catch (const std::runtime_error&) {
        results.push_back(-7);
      }
    });
  }
  double before = p.clock.seconds();
  hand.settle();
  // Settling waits in real time and leaves the game's clock where it was.
  EXPECT_EQ(p.clock.seconds(), before);
  EXPECT_EQ(results.size(), 20u);
  EXPECT_EQ(std::count(results.begin(), results.end(), -7), 1);
  EXPECT_EQ(posted, 20);
}

TEST(JobThreads, AJobGetsItsDataWhole) {
  TestPlatform p;
  std::string text;
  p.game.start([&]() -> Routine {
    auto join = [](std::string first, const std::string& second, std::unique_ptr<int> third) {
      return first + second + std::to_string(*third);
    };
    // A short string lives inside its object and a long one on the heap, while the pointer can
    // only be moved. All three must reach the other thread intact.
    text = co_await job(join, std::string("short, "), std::string(40, 'x'), std::make_unique<int>(3));
  });
  Hand(p).settle();
  EXPECT_EQ(text, "short, " + std::string(40, 'x') + "3");
}

TEST(JobThreads, SeveralRunSideBySide) {
  TestPlatform p;
  std::atomic<int> begun = 0;
  std::vector<std::function<int()>> work;
  for (int i = 0; i < 4; ++i)
    work.push_back([i, &begun] {
      // Each job waits until four have begun, so this would hang if they ran one after another.
      ++begun;
      while (begun < 4) std::this_thread::yield();
      return i;
    });
  std::vector<int> results;
  p.game.start([&]() -> Routine { results = co_await allJobs(std::move(work)); });
  Hand(p).settle();
  // The results come in the order of the work, whoever finished first.
  EXPECT_EQ(results, (std::vector{0, 1, 2, 3}));
}

TEST(JobThreads, TwoGamesLiveSideBySideAndEndWithWorkUnderWay) {
  for (int i = 0; i < 5; ++i) {
    // Both are destroyed at the end of each round while their loops still start jobs, so ending
    // with a job under way is tried five times.
    TestPlatform a, b;
    for (TestPlatform* p : {&a, &b}) {
      p->game.start([p]() -> Routine {
        while (true) {
          co_await job([p] {
            p->post([] {});
            std::this_thread::sleep_for(std::chrono::microseconds(300));
          });
        }
      });
    }
    for (int n = 0; n < 10; ++n) {
      a.frame(0.01);
      b.frame(0.02);
    }
    // Ten frames each, of 0.01 and 0.02 seconds, so the clocks must not share their time.
    EXPECT_NEAR(a.clock.seconds() * 2, b.clock.seconds(), 1e-9);
  }
}

}  // namespace
