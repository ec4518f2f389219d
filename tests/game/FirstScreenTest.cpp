// Plays the first screen of the real game.
#include "game/Game.h"
#include "storage/Languages.h"
#include "tests/shared/TestPlatform.h"

namespace {

TEST(FirstScreen, StartsOverInTheChosenLanguageAndRemembersIt) {
  TestFolder folder;
  {
    Platform platform(testOptions(folder.path));
    platform.play<Game>();
    Hand hand(platform);
    EXPECT_TRUE(hand.sees("Palisade"));
    for (const Language& language : kLanguages) EXPECT_EQ(hand.whyNot(*hand.seek(language.name)), "");
    hand.press("Set");  // nothing is chosen yet
    EXPECT_TRUE(hand.sees("Palisade"));
    hand.press("العربية");
    hand.press("Set");
    EXPECT_TRUE(hand.sees("باليساد")) << hand.screen();
  }
  Platform platform(testOptions(folder.path));
  platform.play<Game>();
  Hand hand(platform);
  EXPECT_TRUE(hand.sees("باليساد"));
  EXPECT_EQ(platform.log.errors(), 0);
}

}  // namespace
