/*
 * Checks how constants are read and how hot fixes change the player's tree while the game runs. A
 * hot fix is a command with a dotted path and a value; one that fits replaces what lies at the
 * path, and one that does not is logged and leaves the tree alone. Most tests here pass a single
 * command through fix, while checkHotfix works through the list kept under gameSettings. The last
 * test saves the result and loads it in a second game.
 */
#include "storage/GameSettings.h"

#include "tests/storage/StoreGame.h"

namespace {

struct GameSettingsTest : testing::Test {
  // Runs one hot fix, and gives the errors that it logged.
  std::string fix(std::string_view command) {
    // Without this the errors of earlier commands would be counted with those of this one.
    log.clear();
    settings.hotfix(XSONObject(command));
    std::string errors;
    for (const auto& line : log.lines())
      if (line.level == Log::error) errors += line.text;
    return errors;
  }

  Log log{false};
  // Two keys differ only in case: buildings holds the level of the player's palace, Buildings the
  // table with the values of each level.
  XSONObject db{R"({
    "gameSettings": {"constControl": {"AI_RES_TIMES": 250, "MISSION_NATION_REWARD": "gem"}, "hotfix": []},
    "buildings": {"palaceLv": 10},
    "playerInfo": {"timeSand": {"curPoints": 600, "maxPoints": 4000}, "name": "Ann", "shieldUntil": 0, "online": false},
    "Buildings": {"Palace": {"lv9": {"maxTimeSand": 3000}, "lv10": {"maxTimeSand": 4000}}}})"};
  GameSettings settings{db, log};
};

TEST_F(GameSettingsTest, GivesConstants) {
  // The same 250 is read as a percentage, 250/100 = 2.5, and as a plain number.
  EXPECT_EQ(settings.getConstPercent("AI_RES_TIMES"), 2.5f);
  EXPECT_EQ(settings.getConstInt("AI_RES_TIMES"), 250);
  EXPECT_EQ(settings.getConstStr("MISSION_NATION_REWARD"), "gem");
  EXPECT_EQ(log.errors(), 0);
  // A constant that is not there gives 0 or an empty text and logs one error for each call, three
  // in all.
  EXPECT_EQ(settings.getConstPercent("None"), 0);
  EXPECT_EQ(settings.getConstInt("None"), 0);
  EXPECT_EQ(settings.getConstStr("None"), "");
  EXPECT_EQ(log.errors(), 3);
}

TEST_F(GameSettingsTest, AHotFixReplacesTheValueAtItsPath) {
  Field player = db["playerInfo"], palace = db["Buildings"]["Palace"];
  // The cases run from the inside out, lv9, then Palace, then Buildings, because each replacement
  // removes what lay below it. An object or a list arrives as a text that holds JSON and is parsed
  // once more, so the escaped quotes in the lv9 case are undone twice. The name is a text itself
  // and stays one, and 3.7 becomes 4 where a whole number stands.
  const struct {
    Field place;
    std::string_view value, now;
  } cases[] = {
      {player["shieldUntil"], "1735689600000", "1735689600000"},  // milliseconds need more than 32 bits
      {player["shieldUntil"], "3.7", "4"},
      {player["name"], R"("Bob \"the\" Builder")", R"("Bob \"the\" Builder")"},
      {player["online"], "true", "true"},
      {player["online"], "null", "null"},
      {player["timeSand"], "0", "0"},
      {palace["lv9"], R"("{\"text\":\"a \\\"b\\\"\\nc\",\"maxTimeSand\":1}")",
       R"({"text":"a \"b\"\nc","maxTimeSand":1})"},
      {palace, R"("[1,2]")", "[1,2]"},
      {db["Buildings"], R"("{}")", "{}"},
  };
  for (const auto& [place, value, now] : cases) {
    EXPECT_EQ(fix(R"({"cmd":"dbHotfix","key":")" + place.path() + R"(","value":)" + std::string(value) + "}"),
              "");
    EXPECT_EQ(place.Print(), now) << place.path();
  }
  EXPECT_TRUE(db.isWritable("Buildings"));
}

TEST_F(GameSettingsTest, AHotFixThatDoesNotFitIsLoggedAndChangesNothing) {
  const struct {
    // An empty error means that nothing was logged, as for an unknown cmd. The message names the
    // first part of the path that is missing, so Castle and not lv10, and a dot at the end asks
    // for an empty key. An object given directly as the value is refused; it has to come as text.
    std::string_view command, error;
  } cases[] = {
      {R"({"cmd":"dbHotfix","key":"Buildings.Castle.lv10","value":1})", "key 不存在 Castle @getObjByKey"},
      {R"({"cmd":"dbHotfix","key":"Buildings.Palace.","value":1})", "key 不存在  @getObjByKey"},
      {R"({"cmd":"dbHotfix","key":"playerInfo.name.first","value":1})", "key 不存在 first @getObjByKey"},
      {R"({"cmd":"dbHotfix","key":"playerInfo","value":{"name":"Bob"}})", "对象类型不匹配 @replaceObjValue"},
      {R"({"cmd":"dbHotfix","key":"playerInfo"})", "ExceptionHandler a hot fix without a value"},
      {R"({"cmd":"dbHotfix","value":1})", "ExceptionHandler there is no \"key\" in \"\""},
      {R"({"cmd":"other","key":"playerInfo.name","value":"Bob"})", ""},
      {R"("dbHotfix")", "ExceptionHandler there is no \"cmd\" in \"\""},
  };
  // Taken once for all cases, so a change left by any of them shows in the next comparisons too.
  const std::string before = db.Print();
  for (const auto& [command, error] : cases) {
    EXPECT_EQ(fix(command), error) << command;
    EXPECT_EQ(db.Print(), before) << command;
  }
}

TEST_F(GameSettingsTest, TheLargestTimeSandIsAlsoThePlayersOwn) {
  // The player's own limit follows when the key names the level of his palace: at level 10 it
  // becomes 5000, at level 9 it stays 4000. With another cmd the table keeps 4000, but the limit
  // still becomes 5000.
  const struct {
    int palace;
    std::string_view cmd;
    int table, player;
  } cases[] = {{10, "dbHotfix", 5000, 5000}, {9, "dbHotfix", 5000, 4000}, {10, "other", 4000, 5000}};
  const XSONObject before = db;
  for (const auto& [palace, cmd, table, player] : cases) {
    // The assignment goes into the object that settings works on, so the same settings can serve
    // each case.
    db = before;
    db["buildings"]["palaceLv"] = palace;
    db["gameSettings"]["hotfix"].Add(
        XSONObject{{"cmd", cmd}, {"key", "Buildings.Palace.lv10.maxTimeSand"}, {"value", 5000}});
    // Comes after the test's own changes and before checkHotfix, so the signals read below are
    // those that checkHotfix leaves.
    db.initWriteSignals();
    settings.checkHotfix();
    EXPECT_EQ(db["Buildings"]["Palace"]["lv10"]["maxTimeSand"], table) << palace << cmd;
    EXPECT_EQ(db["playerInfo"]["timeSand"]["maxPoints"], player) << palace << cmd;
    for (const Section& section : kSections) EXPECT_TRUE(db.isWritable(section.name)) << section.name;
  }
}

TEST_F(GameSettingsTest, TheLogShowsNoValues) {
  fix(R"({"cmd":"dbHotfix","key":"playerInfo","value":"{\"password\":\"s3cret\"}"})");
  // Shows that the fix was applied; otherwise a log without the value would prove nothing. The
  // search below takes in lines of every level, not just errors.
  EXPECT_EQ(db["playerInfo"]["password"], "s3cret");
  for (const auto& line : log.lines()) EXPECT_EQ(line.text.find("s3cret"), std::string::npos) << line.text;
}

// The settings come while the game runs; the next start finds what they changed.
TEST(GameSettings, AHotFixIsThereAfterARestart) {
  TestFolder folder;
  {
    GamePlatform platform(testOptions(folder.path));
    auto& game = platform.play<StoreGame>();
    XSONObject player = smallPlayer();
    player["playerInfo"]["timeSand"] = XSONObject(R"({"maxPoints":4000})");
    player["buildings"]["palaceLv"] = 10;
    player["Buildings"] = XSONObject(R"({"Palace":{"lv10":{"maxTimeSand":4000}}})");
    ASSERT_TRUE(game.d.setPlayer(std::move(player), kPermKey));
    ASSERT_TRUE(game.wait(game.d.save()));

    // Comes after the first save, so the new values reach the disk only through the second one.
    game.d.db["gameSettings"]["hotfix"] =
        XSONObject(R"([{"cmd":"dbHotfix","key":"Buildings.Palace.lv10.maxTimeSand","value":5000}])");
    GameSettings(game.d.db, platform.log).checkHotfix();
    ASSERT_TRUE(game.wait(game.d.save()));
  }
  GamePlatform platform(testOptions(folder.path));
  auto& game = platform.play<StoreGame>();
  ASSERT_TRUE(game.d.readAuthFromFile());
  // The key has to be set again before the load, which does not take it as an argument.
  game.d.setPermKey(kPermKey);
  ASSERT_EQ(game.wait(game.d.continueInitFromEncryptedFile()), Database::Loaded::complete);
  EXPECT_EQ(game.d.db["Buildings"]["Palace"]["lv10"]["maxTimeSand"], 5000);
  // This value lies in another section than the table, so both sections have to be saved.
  EXPECT_EQ(game.d.db["playerInfo"]["timeSand"]["maxPoints"], 5000);
}

}  // namespace
