/*
 * Takes one node through a timed and an endless state on a simulated clock, reading progress from
 * x, which the course sets to 30 times t.
 */
#include "engine/Motion.h"

#include "tests/shared/TestPlatform.h"

namespace {

TEST(Motion, PlaysItsStates) {
  TestPlatform p;
  Hand hand(p);
  auto& node = p.game.make<Node>();
  auto& motion = node.make<Motion>();
  auto course = [](float t) { return Pose{.move = {t * 30, 0}}; };
  int ended = 0;
  motion.add("go", 1, course, [&] { ++ended; });
  motion.addEndless("round", 1, course);
  auto moved = [&] { return std::lround(node.pose.move.x); };

  motion.play("go");
  hand.advance(0.5);
  EXPECT_EQ(moved(), 15);
  motion.play("go");  // goes on
  EXPECT_EQ(moved(), 15);
  motion.restart("go");
  EXPECT_EQ(moved(), 0);
  p.clock.scale = 0.5f;
  // At half speed one second advances t by 0.5, so x is 15 again.
  hand.advance(1);
  EXPECT_EQ(moved(), 15);
  p.clock.scale = 1;
  EXPECT_EQ(ended, 0);
  hand.advance(1);
  EXPECT_EQ(moved(), 30);
  EXPECT_EQ(ended, 1);

  motion.play("round");
  // After 2.5 rounds of length 1, t is 0.5 into the third round.
  hand.advance(2.5);
  EXPECT_EQ(moved(), 15);
  EXPECT_EQ(motion.current(), "round");
  EXPECT_FALSE(motion.finished());
}

}  // namespace
