#include "storage/Database.h"

#include "tests/storage/StoreGame.h"

namespace {

TEST(Database, APlayerIsThereAgainAfterANewStart) {
  TestFolder folder;
  {
    Platform platform(testOptions(folder.path));
    auto& game = platform.play<StoreGame>();
    EXPECT_TRUE(game.d.setPlayer(smallPlayer(), kPermKey));
    EXPECT_TRUE(game.wait(game.d.save()));
  }
  Platform platform(testOptions(folder.path));
  auto& game = platform.play<StoreGame>();
  EXPECT_EQ(game.load(), Database::Loaded::complete);
  EXPECT_EQ(game.d.db, smallPlayer());
}

}  // namespace
