/*
 * Follows one piece of timed work from before its start to after its end, with the server time
 * moved by hand. The work keeps its state in two members of the given field, a flag and an end
 * time, and start() and a successful finish() mark the entry for sync.
 */
#include "core/TimedWork.h"

#include "core/Sync.h"
#include "tests/core/RulesGame.h"

namespace {

TEST(TimedWork, EndsOnceWithinItsTime) {
  RulesGame game(R"({"scrolls":{"scroll18":{"power":5}}})");
  DataEngine& i = game.i;
  constexpr TimedWork kActivation{"activating", "activatingUntil"};
  Field scroll = i.d.db["scrolls"]["scroll18"];
  EXPECT_FALSE(kActivation.finish(i, scroll)) << "nobody has begun it";

  // Empties the marks gathered so far, so that the next take() shows what start() alone has
  // marked.
  i.sync.take();
  kActivation.start(i, scroll, 240);
  EXPECT_TRUE(i.sync.take().entries["scrolls"].contains("scroll18"));
  i.d.serverTime += 60'000;
  // The length is given in seconds and the rest in milliseconds: 240 s less 60,000 ms leaves
  // 180,000, a quarter done.
  EXPECT_EQ(kActivation.left(i, scroll), 180'000);
  EXPECT_FLOAT_EQ(kActivation.process(i, scroll, 240), 0.25f);
  // One millisecond short of the end; a finish() that comes too early changes no mark.
  i.d.serverTime += 179'999;
  EXPECT_FALSE(kActivation.finish(i, scroll));
  EXPECT_FALSE(i.sync.marked().entries.contains("scrolls"));

  i.d.serverTime += 5000;
  // 4999 ms too late, but the rest stops at 0.
  EXPECT_EQ(kActivation.left(i, scroll), 0);
  EXPECT_TRUE(kActivation.finish(i, scroll));
  EXPECT_FALSE(kActivation.finish(i, scroll));
  EXPECT_TRUE(i.sync.marked().entries.contains("scrolls"));
  EXPECT_EQ(scroll, BSONObject(R"({"power":5,"activating":false,"activatingUntil":0})"));
}

}  // namespace
