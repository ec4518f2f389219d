// What the list of arenas says, who has how much of one, and the form for one's own.
#include "storage/LngManager.h"
#include "tests/core/RulesGame.h"
#include "worldmap/ArenaForm.h"
#include "worldmap/ArenaInfo.h"
#include "worldmap/ArenaShares.h"

namespace {

TEST(ArenaInfoTest, EachKindIsNamedByWhoFightsThere) {
  RulesGame game{R"({"playerInfo": {"nation": "FR"}})"};
  auto text = [&](const char* key) { return game.i.lng.getText(key); };
  const std::string france = text("FR"), japan = text("JP");
  using Pictures = std::vector<std::string>;
  // The expected names are put together from the game's own texts, so the rows hold in whichever
  // language those are. A missing playerCount reads as 0, a maxCount follows behind a stroke as in
  // 3/10, and an unknown kind gives neither name nor pictures.
  struct {
    const char* record;
    std::string name, players;
    Pictures pictures;
  } cases[] = {
      {R"({"arenaType":"World","playerCount":7})", text("WorldArena"), "7", {"ArenaList"}},
      {R"({"arenaType":"Nation","nationAB":"FR"})", text("NationArena") + " (" + france + ")", "0", {"FR"}},
      {R"({"arenaType":"NationWar","unionKey":"FR:JP"})",
       text("NationWarArena") + " (" + france + " vs. " + japan + ")",
       "0",
       {"FR", "JP"}},
      {R"({"arenaType":"Match","playerCount":3,"maxCount":10})", text("MatchArena"), "3/10", {"neutral"}},
      {R"({"arenaType":"BroWar","bro1Info":{"brotherhoodName":"A","brotherhoodIcon":"bro1"},
           "bro2Info":{"brotherhoodName":"B","brotherhoodIcon":"bro2"}})",
       text("BroWarArena") + " (A vs. B)",
       "0",
       {"bro1", "bro2"}},
      {R"({"arenaType":"else"})", "", "0", {}},
  };
  for (const auto& one : cases) {
    ArenaInfo info = describeArena(game.i, BSONObject(one.record));
    EXPECT_EQ(info.name, one.name);
    EXPECT_EQ(info.players, one.players) << one.record;
    EXPECT_EQ(info.pictures, one.pictures) << one.record;
    EXPECT_EQ(info.description.empty(), one.name.empty());
  }
  // JP is asked for, and the name still says FR, the nation in the player's own record.
  EXPECT_EQ(describeClosedArena(game.i, "JP").name, cases[1].name) << "only his own is told to him";
}

// The two places of FR bring 2 points against 40 for the throne, so JP comes first with one place
// to two. C has no holder and counts for nobody. The holder of the throne has an empty ubid, which
// leaves b alone in the ranking of brotherhoods.
TEST(ArenaSharesTest, PlacesAreCountedForWhoeverHoldsThem) {
  BSONObject arena(R"({"cities": {
    "A": {"points": 1, "ownerInfo": {"uuid": "x", "nation": "FR", "ubid": "b"}},
    "B": {"points": 1, "ownerInfo": {"uuid": "y", "nation": "FR", "ubid": "b"}},
    "Throne": {"points": 40, "ownerInfo": {"uuid": "z", "nation": "JP", "ubid": ""}},
    "C": {"points": 1, "ownerInfo": {}}}})");
  auto nations = arenaRanking(arena, ShareOf::nation);
  ASSERT_EQ(nations.size(), 2U);
  EXPECT_EQ(nations[0].owner["nation"], "JP") << "the throne weighs more";
  EXPECT_EQ(nations[1].places, 2);
  EXPECT_EQ(arenaRanking(arena, ShareOf::brotherhood).size(), 1U);
  EXPECT_EQ(arenaShares(arena, ShareOf::player).at("x").places, 1);
}

// checkFilledData corrects the form it is given and returns what the player has to be told.
// Numbers outside their range move to its edge without a word, such as 15 to 10 for vip, while a
// shortened word is reported as well. Length is counted in letters and not in bytes, so ten
// umlauts stay. A civRes of eleven digits is left as typed and counts as missing.
TEST(ArenaFormTest, PutsRightWhatCanBe) {
  const ArenaForm good{"ten letter", "secret", "1", "500", "4", "10001", "20000", "30000"};
  struct {
    std::string ArenaForm::*value;
    std::string typed, after;
    std::string_view problem;
  } cases[] = {
      {&ArenaForm::name, "ten letter", "ten letter", ""},
      {&ArenaForm::name, "letters: 11", "letters: 1", "ArenaWordTooLong"},
      {&ArenaForm::name, "ÄÖÜäöüßÄÖÜß", "ÄÖÜäöüßÄÖÜ", "ArenaWordTooLong"},
      {&ArenaForm::password, "12345678901", "1234567890", "ArenaWordTooLong"},
      {&ArenaForm::honorMin, "", "", "ArenaNumberMissing"},
      {&ArenaForm::honorMin, "0", "1", ""},
      {&ArenaForm::honorMax, "123456", "9999", ""},
      {&ArenaForm::vip, "0", "1", ""},
      {&ArenaForm::vip, "15", "10", ""},
      {&ArenaForm::money, "5000", "10000", ""},
      {&ArenaForm::money, "10001", "10001", ""},
      {&ArenaForm::civRes, "99999999999", "99999999999", "ArenaNumberMissing"},
  };
  for (const auto& one : cases) {
    // A fresh copy for each row, so that no correction reaches the next one. The check has to run
    // before the field is compared, because it is what changes the field.
    ArenaForm form = good;
    form.*one.value = one.typed;
    EXPECT_EQ(checkFilledData(form), one.problem) << one.typed;
    EXPECT_EQ(form.*one.value, one.after);
  }
}

}  // namespace
