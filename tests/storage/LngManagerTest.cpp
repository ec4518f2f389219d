/*
 * Checks which text the player sees for a key. Texts shipped with the game lie in assets, one file
 * for each feature with all its languages; updates from the server lie over them and are kept on
 * the disk for each language and account folder. A lookup goes from the player's language to
 * English and then to an empty text. The tests build a further manager over the same files
 * wherever a restart matters.
 */
#include "storage/LngManager.h"

#include <gtest/gtest-spi.h>

#include "datatree/XSONObject.h"
#include "tests/shared/TestPlatform.h"

namespace {

struct LngManagerTest : testing::Test {
  LngManagerTest() {
    std::filesystem::create_directories(folder.path / "assets/Texts");
    ship("army", R"({
"Attack": {
  "EN": "Attack",
  "DE": "Angriff",
  "JP": "攻撃"}
}
)");
    ship("ui", R"({
"Hint": {
  "EN": "Wait\n[1] \"hours\""},
"Set": {
  "EN": "Set"}
}
)");
  }
  // The folder has to exist already, since a stream creates none and would write nothing without a
  // word.
  void ship(std::string_view feature, std::string_view texts) {
    std::ofstream(folder.path / "assets/Texts" / (std::string(feature) + ".json")) << texts;
  }
  // Counts only the lines that equal the text as a whole.
  int logged(std::string_view text) const {
    auto lines = log.lines();
    return static_cast<int>(std::ranges::count(lines, text, &Log::Line::text));
  }

  TestFolder folder;
  Log log{false};
  Files files{folder.path / "data", folder.path / "assets", log};
};

TEST_F(LngManagerTest, EnglishStandsInForWhatALanguageLacks) {
  LngManager lng(files, log, "DE");
  // The second round must give the same texts without logging again: one line for each key that
  // lacks something, two in all.
  for (int i = 0; i < 2; ++i) {
    EXPECT_EQ(lng.getText("Attack"), "Angriff");
    EXPECT_EQ(lng.getText("Hint"), "Wait\n[1] \"hours\"");
    EXPECT_EQ(lng.getENText("Attack"), "Attack");
    EXPECT_EQ(lng.getText("Nothing"), "");
  }
  EXPECT_EQ(logged("No text in DE: Hint"), 1);
  EXPECT_EQ(logged("多国 key 不存在 Nothing"), 1);
  EXPECT_EQ(log.lines().size(), 2u);
}

TEST_F(LngManagerTest, ValuesTakeTheirPlacesAndStayAsTheyAre) {
  LngManager lng(files, log, "EN");
  lng.updateLngData("EN", XSONObject(R"({"Won":"[2] beat [1] [1], [3] [4] [","Plain":"[1]"})"));
  // What is put in is not searched again, so the [2] that replaces [1] stays. Places without a
  // value and the open bracket at the end stay too.
  EXPECT_EQ(lng.getText("Won", {"[2]", "<b>[1]"}), "<b>[1] beat [2] [2], [3] [4] [");
  EXPECT_EQ(lng.getText("Won", {}), "[2] beat [1] [1], [3] [4] [");
  // An empty value is still a value and takes its place, unlike an empty list of values.
  EXPECT_EQ(lng.getText("Plain", {""}), "");
}

// What the server sends shows at once, and again after a restart, until it sends something else.
TEST_F(LngManagerTest, TakesNewTextsFromTheServer) {
  const XSONObject german(R"({"Attack":"Zum\nAngriff","New":"Neu","Odd":5})"), english(R"({"Set":"OK"})");
  {
    LngManager lng(files, log, "DE");
    lng.updateLngData("DE", german);
    lng.updateLngData("EN", english);
    lng.updateLngData("FR", XSONObject(R"({"Attack":"Attaque"})"));
    lng.updateLngData("pi", german);          // no language, but the name of another file
    lng.updateLngData("DE", german["None"]);  // no texts
    EXPECT_EQ(lng.getText("Attack"), "Zum\nAngriff");
    EXPECT_EQ(lng.getText("Set"), "OK");
  }
  EXPECT_FALSE(files.exists("pi.bytes"));
  LngManager lng(files, log, "DE");
  EXPECT_EQ(lng.getText("Attack"), "Zum\nAngriff");
  EXPECT_EQ(lng.getText("New"), "Neu");
  // A number is no text and reads as empty.
  EXPECT_EQ(lng.getText("Odd"), "");
  EXPECT_EQ(lng.getText("Set"), "OK");
  // The French update came while German was in use and was kept for this moment.
  lng.changeLngName("FR");
  EXPECT_EQ(lng.getText("Attack"), "Attaque");

  // A new update replaces the whole earlier one, so Attack goes back to the shipped text instead
  // of Zum Angriff on two lines.
  lng.updateLngData("DE", XSONObject(R"({"Hint":"Warte"})"));
  lng.changeLngName("DE");
  EXPECT_EQ(lng.getText("Attack"), "Angriff");
  EXPECT_EQ(lng.getText("Hint"), "Warte");
  lng.updateLngData("DE", XSONObject("{}"));
  EXPECT_EQ(lng.getText("Hint"), "Wait\n[1] \"hours\"") << "it was taken back, and holds no more";
}

TEST_F(LngManagerTest, EachAccountHasItsOwnUpdates) {
  LngManager lng(files, log, "DE");
  lng.changeFolder("second");
  lng.updateLngData("DE", XSONObject(R"({"Attack":"Zum Angriff"})"));
  lng.changeFolder("third");
  // The third folder has no updates, so the shipped text shows, and that is not an error either.
  EXPECT_EQ(lng.getText("Attack"), "Angriff");
  lng.changeFolder("second");
  EXPECT_EQ(lng.getText("Attack"), "Zum Angriff");
  EXPECT_EQ(log.errors(), 0);

  // These go to the top folder, where a new manager looks until it is given another. A damaged
  // update counts as none.
  for (std::string_view damaged : {"", "{", "[99999999999999999999]"}) {
    files.write("DE.bytes", damaged);
    EXPECT_EQ(LngManager(files, log, "DE").getText("Attack"), "Angriff") << damaged;
  }
}

TEST_F(LngManagerTest, ThePlayersChoiceHoldsOverTheDevices) {
  // Without a usable choice, missing, empty or unknown, the device's language is taken and also
  // written into the player's data.
  const struct {
    std::string_view player, language;
  } cases[] = {{R"({"preferLng":"FR"})", "FR"},
               {"{}", "DE"},
               {R"({"preferLng":""})", "DE"},
               {R"({"preferLng":"XX"})", "DE"}};
  for (const auto& [player, language] : cases) {
    LngManager lng(files, log, "DE");
    XSONObject playerInfo(player);
    lng.dbLngCheck(playerInfo);
    EXPECT_EQ(lng.lngName(), language) << player;
    EXPECT_EQ(playerInfo["preferLng"].str(), language) << player;

    // choose gets no player data to write to, so the choice has to wait for the next dbLngCheck.
    // The second check makes sure that it is not turned back.
    lng.choose("ES");  // before he signed in
    for (int n = 0; n < 2; ++n) lng.dbLngCheck(playerInfo);
    EXPECT_EQ(playerInfo["preferLng"].str(), "ES") << player;
  }
}

TEST(TestPlatform, AKeyWithoutATextFailsTheTest) {
  TestPlatform p;
  LngManager lng(p.files, p.log, "DE");
  // The fixture above uses a bare Log because it asks for missing keys on purpose. With
  // TestPlatform the logged error itself fails the test, and the macro expects exactly that
  // failure.
  EXPECT_NONFATAL_FAILURE(lng.getText("NoSuchKey"), "多国 key 不存在 NoSuchKey");
}

}  // namespace
