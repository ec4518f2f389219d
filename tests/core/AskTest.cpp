// Questions to the server, and what is kept of what was changed.
#include "core/Ask.h"

#include "core/Sync.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Each test starts with Ann registered on the first device, and the questions below use her name.
struct AskTest : TwoDevices {
  void SetUp() override { enter(device, annRegisters); }
};

TEST_F(AskTest, TwoQuestionsToOneServiceGetTheirOwnAnswers) {
  DataEngine& i = game->engine();
  std::map<std::string, std::string> answers;
  // The coroutine reaches its captures through this lambda, so the lambda has to outlive all three
  // questions. The password is a parameter and is kept with each one.
  auto question = [&](std::string password, auto how) -> Routine {
    BSONObject parameters{{"username", "Ann"}, {"password", password}};
    auto answer = co_await how(i, service::loginTest, std::move(parameters));
    answers[password] = answer ? (*answer)["request"].str() : "none";
  };
  game->platform.game().start(question("correct horse", askQuietly));
  // Only ask makes the shell wait. A quiet question leaves it alone, and one started later doesn't
  // end the waiting either.
  EXPECT_FALSE(i.shell.waiting());
  game->platform.game().start(question("wrong", ask));
  EXPECT_TRUE(i.shell.waiting());
  game->platform.game().start(question("wrong too", askQuietly));
  EXPECT_TRUE(game->hand.waitUntil([&] { return answers.size() == 3; }));
  EXPECT_EQ(answers["correct horse"], "success");
  EXPECT_NE(answers["wrong"], "success");
  EXPECT_NE(answers["wrong too"], "success");
  EXPECT_FALSE(i.shell.waiting());
}

TEST_F(AskTest, WhatIsMarkedIsSavedWithinTenSeconds) {
  game->hand.advance(20);
  game->engine().d.db["buildings"]["note"] = 7;
  // Writing to the tree is followed by this mark, which is what leads to the save.
  game->engine().sync.setBuilding();
  game->engine().enableHeartbeat = false;  // it would save, too
  game->hand.advance(10.5);
  // Opening the game again makes the 7 come from what was saved, not from the tree that was
  // changed.
  open(device);
  ASSERT_TRUE(game->reachesMain());
  EXPECT_EQ(game->engine().d.db["buildings"]["note"], 7);
}

}  // namespace
