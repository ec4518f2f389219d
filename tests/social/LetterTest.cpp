/*
 * Checks how wordsOf turns a stored letter into a title and a content in each of the game's
 * languages. One letter carries the fields for all kinds in the table and only its msgType
 * changes, so a kind has to pick its own names and numbers; the content is compared after shown(),
 * as the player reads it. Then come letters outside that pattern: an unknown city, words written
 * by hand and an empty letter.
 */
#include "social/Letter.h"

#include "core/Cities.h"
#include "core/Format.h"
#include "engine/Fonts.h"
#include "storage/Languages.h"
#include "storage/LngManager.h"
#include "tests/core/RulesGame.h"

namespace {

TEST(Letter, EachKindHasItsWordsInAllLanguages) {
  constexpr std::string_view kHere = "311a2b66-b419-4a34-9184-6f676e158657";
  struct Case {
    std::string_view type;
    std::vector<std::string_view> says;  // in its content
    std::vector<Value> counts = {};
  };
  const Case cases[] = {
      {"AcceptInvitation", {}},
      {"InvitePlayer", {}},
      {"PromoteToOfficer", {}},
      {"PromoteToLeader", {}},
      {"BroJoined", {}},
      {"SoloMission", {}, {1234}},
      {"BroMission", {}, {1234, 5000, 600}},
      {"CityOccupied", {"City"}},
      {"CityRankRewards", {"City"}},
      {"BroCityRewards", {"<b>[2]", "City"}},
      {"BroPurchaseRewards", {"Ann"}},
  };
  RulesGame game("{}");
  game.i.cities.cityData["town"] = BSONObject{{"na", "City"}};
  for (const Language& language : kLanguages) {
    game.i.lng.changeLngName(language.code);
    std::set<std::string> titles;
    for (const Case& c : cases) {
      SCOPED_TRACE(std::string(language.code) + ' ' + std::string(c.type));
      BSONObject letter{{"msgType", c.type},      {"rank", 1234},           {"moneyRewards", 5000},
                        {"materialRewards", 600}, {"winnerName", "<b>[2]"}, {"username", "Ann"},
                        {"ucid", "town"}};
      LetterWords words = wordsOf(game.i, letter);
      // insert tells by its second value whether the title was new, and the set starts afresh with
      // each language, so two kinds with the same title in one language fail.
      EXPECT_TRUE(!words.title.empty() && titles.insert(words.title).second) << words.title;
      std::string seen = shown(words.content);
      EXPECT_FALSE(seen.empty());
      for (std::string_view said : c.says) EXPECT_NE(seen.find(said), seen.npos) << seen;
      for (Value number : c.counts)
        EXPECT_NE(seen.find(getNumberText(number, game.i.lng)), seen.npos) << seen;
    }
    // This id is not put into cityData here, yet it must not appear in the words, while the
    // unknown "nowhere" below is shown as it is.
    LetterWords capital = wordsOf(game.i, BSONObject{{"msgType", "CityOccupied"}, {"ucid", kHere}});
    EXPECT_EQ(capital.content.find(kHere), std::string::npos) << capital.content;
  }
  LetterWords lost = wordsOf(game.i, BSONObject{{"msgType", "CityOccupied"}, {"ucid", "nowhere"}});
  EXPECT_NE(lost.content.find("nowhere"), std::string::npos);
  LetterWords own = wordsOf(
      game.i, BSONObject{{"msgType", "Fair"}, {"title", "<color=#FF0000>[2]"}, {"content", "one\\ntwo"}});
  EXPECT_EQ(shown(own.title), "<color=#FF0000>[2]");
  // The backslash and the n are two characters in the letter and become one line break.
  EXPECT_EQ(own.content, "one\ntwo");
  EXPECT_EQ(wordsOf(game.i, BSONObject{}).title, "");
}

}  // namespace
