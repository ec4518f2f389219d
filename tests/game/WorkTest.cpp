/*
 * Runs a WorkList of four rows that write letters into one string, which shows that a row switched
 * off, throwing or overdue leaves the others alone.
 */
#include "game/Work.h"

#include "core/Interval.h"
#include "tests/shared/PlayedGame.h"

namespace {

TEST(Work, SwitchesErrorsAndLongFramesConcernOneRowOnly) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  DataEngine& i = game.engine();
  std::string done;
  WorkList list(i, {
                       {"off", [&](double) { done += "x"; }, &DataEngine::enableHeartbeat},
                       {"broken", [&](double) { throw std::runtime_error("row"); }},
                       {"always", [&](double) { done += "a"; }},
                       {"slow", [&](double) { done += "s"; }, nullptr, Interval(5)},
                   });
  list.run(1);
  EXPECT_EQ(done, "a");
  // The 60 adds "a", the next frame "as", the last "a": twelve periods yield one s.
  list.run(60);
  list.run(0.1);
  list.run(0.1);
  EXPECT_EQ(done, "aaasa") << "time beyond the period is dropped";
}

}  // namespace
