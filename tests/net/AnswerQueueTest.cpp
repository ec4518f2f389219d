/*
 * Checks that a queue runs one handler per update and holds back the next until the current one
 * has let go of its token, has thrown, or has kept the token for 30 seconds.
 */
#include "net/AnswerQueue.h"

#include "tests/shared/TestPlatform.h"

namespace {

TEST(AnswerQueue, HandsOverOneAnswerAtATime) {
  TestPlatform platform;
  AnswerQueue queue(platform, "test");
  auto steps = [&](int count) {
    while (count--) queue.update();
  };
  std::string handled;
  Handled kept;
  auto held = std::make_shared<int>();
  queue.add([&](Handled) { handled += "a"; }, held);
  queue.add([&](Handled) {
    handled += "b";
    throw std::runtime_error("broken");
  });
  queue.add(
      [&](Handled token) {
        handled += "c";
        kept = std::move(token);
      },
      held);
  queue.add([&](Handled token) {
    handled += "d";
    kept = std::move(token);  // that of the last answer goes, too late
  });
  queue.add([&](Handled) { handled += "e"; });

  steps(1);
  EXPECT_EQ(handled, "a");
  // The test's own reference and that of c, which still waits; a's went with a.
  EXPECT_EQ(held.use_count(), 2);
  steps(2);
  EXPECT_EQ(handled, "abc");
  EXPECT_EQ(platform.log.errors(), 1);
  // 890 updates without the token are still too few, 910 are enough.
  steps(890);
  EXPECT_EQ(handled, "abc");
  steps(20);  // 30 seconds are over
  EXPECT_EQ(handled, "abcd");
  EXPECT_EQ(platform.log.errors(), 2);
  EXPECT_EQ(held.use_count(), 1);
  steps(10);
  EXPECT_EQ(handled, "abcd");
  kept = nullptr;
  steps(1);
  EXPECT_EQ(handled, "abcde");
}

}  // namespace
