// Plays the spine of the game: coming, leaving, and coming back.
#include "tests/shared/PlayedGame.h"

namespace {

// The inner block ends the first game before the second opens the same folder. The server runs on,
// so the uuid must match both what the device kept and what the server knows.
TEST(SignIn, AGuestTriesTheGameQuitsAndFindsTheSamePlayer) {
  TestServer server;
  TestFolder device;
  std::string uuid;
  {
    PlayedGame game(server, device.path);
    ASSERT_TRUE(game.reachesStart()) << game.hand.screen();
    game.press("BtnTry");
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
    uuid = game.player()["uuid"].str();
    EXPECT_EQ(game.player()["gem"], 500);
    EXPECT_TRUE(game.hand.sees("500"));
    EXPECT_TRUE(game.quit());
  }
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  EXPECT_EQ(game.player()["uuid"], uuid);
}

}  // namespace
