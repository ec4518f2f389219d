/*
 * Starts twenty routines that note their number and then hold their place until told to finish.
 * Each update lets in the one that has waited longest. A destroyed waiter costs no turn, and a
 * place is free again once its routine ends.
 */
#include "storage/Nucleus.h"

#include "tests/shared/TestPlatform.h"

namespace {

TEST(Nucleus, LetsOneThroughInEachStepAndEighteenAtOnce) {
  Nucleus nucleus;
  TestPlatform p;
  std::vector<int> begun, expected;
  std::array<bool, 20> done{};
  Node& leaver = p.game.make<Node>();
  for (int i = 0; i < 20; ++i) {
    if (i == 3) leaver.start([&]() -> Routine { auto place = co_await nucleus.place(); });
    p.game.start([&, i]() -> Routine {
      auto place = co_await nucleus.place();
      begun.push_back(i);
      co_await until([&, i] { return done[static_cast<size_t>(i)]; });
    });
  }
  p.frame(0);
  EXPECT_EQ(begun, expected);
  EXPECT_FALSE(nucleus.idle());

  leaver.destroy();  // takes no turn any more
  for (int i = 0; i < 18; ++i) {
    nucleus.update();
    expected.push_back(i);
    EXPECT_EQ(begun, expected);
  }
  nucleus.update();
  p.frame(0);
  nucleus.update();
  EXPECT_EQ(begun, expected) << "beyond the limit";

  done[4] = true;
  p.frame(0);
  nucleus.update();
  // Only one place came free, so this second update must not let 19 in.
  nucleus.update();
  expected.push_back(18);
  EXPECT_EQ(begun, expected);

  done.fill(true);
  p.frame(0);
  EXPECT_FALSE(nucleus.idle()) << "the last one still waits";
  nucleus.update();
  p.frame(0);
  EXPECT_EQ(begun.size(), 20u);
  EXPECT_TRUE(nucleus.idle());
}

}  // namespace
