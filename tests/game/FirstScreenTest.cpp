// Plays the first screen of the real game.
#include "game/Game.h"
#include "storage/Languages.h"
#include "tests/shared/TestPlatform.h"

namespace {

TEST(FirstScreen, StartsOverInTheChosenLanguageAndRemembersIt) {
  TestFolder folder;
  {
    // The inner block ends this platform before the second one opens the same folder.
    GamePlatform platform(testOptions(folder.path));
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
  GamePlatform platform(testOptions(folder.path));
  platform.play<Game>();
  Hand hand(platform);
  EXPECT_TRUE(hand.sees("باليساد"));
  EXPECT_EQ(platform.log.errors(), 0);
}

TEST(FirstScreen, ShowsInEnglishWhatALanguageLacks) {
  TestFolder folder;
  auto options = testOptions(folder.path / "data");
  options.language = "de";
  std::filesystem::copy(options.assets, folder.path / "assets", std::filesystem::copy_options::recursive);
  options.assets = folder.path / "assets";
  std::string texts, line;
  for (std::ifstream german(options.assets / "Lngs/DE.json"); std::getline(german, line);)
    if (!line.starts_with("\"Set\"")) texts += line + "\n";
  // The loop has closed the file by now, so it can be written over without its "Set" line.
  std::ofstream(options.assets / "Lngs/DE.json") << texts;

  GamePlatform platform(options);
  platform.play<Game>();
  Hand hand(platform);
  EXPECT_TRUE(hand.sees("Palisade"));
  EXPECT_TRUE(hand.sees("CtlChangeLng/Set")) << hand.screen();
  EXPECT_EQ(platform.log.errors(), 0);
}

}  // namespace
