/*
 * Checks that a held clock moves by the steps given to it and by nothing else, that a clock left
 * alone follows the system's time, and that a zone in minutes can move the local date past
 * midnight.
 */
#include "engine/Clock.h"

#include <gtest/gtest.h>

namespace {

TEST(Clock, HeldItGoesOnByFramesOnly) {
  Clock clock;
  clock.hold(1'700'000'000'123);
  // A step is 33.3 ms. Cut to whole milliseconds one by one, 90 steps would add 2970 ms instead of
  // 3000.
  for (int i = 0; i < 90; ++i) clock.advance(1 / 30.);
  EXPECT_NEAR(clock.seconds(), 3, 1e-9);
  EXPECT_EQ(clock.utc(), 1'700'000'003'123);

  clock.hold(1'600'000'000'000);  // time of day jumps, the time since the start doesn't
  // Steps that are negative or no number must leave both times alone.
  clock.advance(-5);
  clock.advance(std::nan(""));
  EXPECT_NEAR(clock.seconds(), 3, 1e-9);
  EXPECT_EQ(clock.utc(), 1'600'000'000'000);
}

TEST(Clock, TellsTheSystemsTimeUnlessHeld) {
  Clock clock;
  clock.advance(1000);
  EXPECT_NEAR(static_cast<double>(clock.utc()), static_cast<double>(std::time(nullptr)) * 1000, 5000);
}

TEST(Clock, KnowsTheLocalDate) {
  struct Case {
    int64_t utc;
    int zone;
    Clock::Date local;
  };
  for (const Case& c : {
           Case{0, 0, {1970, 1, 1, 0, 0, 0}},
           Case{0, -60, {1969, 12, 31, 23, 0, 0}},
           Case{1'709'164'799'999, 0, {2024, 2, 28, 23, 59, 59}},
           Case{1'709'164'799'999, 5 * 60 + 45, {2024, 2, 29, 5, 44, 59}},
           Case{1'709'164'799'999, -11 * 60, {2024, 2, 28, 12, 59, 59}},
       }) {
    Clock clock;
    clock.hold(c.utc);
    clock.setZone(c.zone);
    EXPECT_EQ(clock.local(), c.local) << c.utc << " at " << c.zone;
  }
}

}  // namespace
