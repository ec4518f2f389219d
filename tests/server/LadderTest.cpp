/*
 * Puts new players on a fresh arena ladder and checks whom they are offered and how a victory
 * moves them. The fixture works on the realm directly: add makes a player, and match asks for his
 * opponents and tells the place he has now. A hundred made opponents, whose keys end in the place
 * they start from, already stand there, so the first to come gets place 101.
 */
#include "server/Ladder.h"

#include "combat/Army.h"
#include "server/Realm.h"
#include "tests/shared/TestServer.h"

namespace {

struct LadderTest : testing::Test {
  TestServer server;

  std::string add(const std::string& name) {
    return server.with([&](Realm& realm) {
      std::string uuid = realm.players.make({.name = name, .password = "x", .permKey = "K", .memKey = 7});
      realm.store.change(record::player, uuid)["playerInfo"]["username"] = name;
      return uuid;
    });
  }
  BSONObject match(const std::string& uuid) {
    return server.with([&](Realm& realm) { return ladder::match(realm, uuid); });
  }
};

TEST_F(LadderTest, WhoJoinsFindsFiveOfThoseWhoStandAboveHim) {
  std::string ann = add("Ann");
  BSONObject match = this->match(ann);
  EXPECT_EQ(match["arenaRank"], 101);
  EXPECT_EQ(match["arenaSize"], 101);
  ASSERT_EQ(match["matchData"].Count(), 5);
  // Starting at 66 and raised to each place in turn: the places must ascend, and with the limit of
  // 100 after the loop they lie between 67 and 100.
  Value before = 66;
  for (FieldView opponent : match["matchData"]) {
    const Value place = opponent["arenaRank"].GetNumber();
    EXPECT_GT(place, before);
    before = place;
    // Each place down is worth 6.8 percent less: 5,000,000 at place 1, 4,660,000 at place 2. A
    // twentieth either way is allowed.
    double worth = 5'000'000 * std::pow(0.932, static_cast<double>(place - 1));
    EXPECT_NEAR(static_cast<double>(calcArmyValue(opponent["units"])), worth, worth / 20);
  }
  EXPECT_LE(before, 100);
  std::string first = match["matchData"][0].key();
  server.with([&](Realm& realm) {
    EXPECT_TRUE(ladder::opponent(realm, ann, first));
    EXPECT_FALSE(ladder::opponent(realm, ann, "bazinga1")) << "he stands too far above her";
  });
  server.type("time +11m");
  server.with([&](Realm& realm) { EXPECT_FALSE(ladder::opponent(realm, ann, first)); });
}

TEST_F(LadderTest, AVictoryOverABetterOneBringsHisPlace) {
  std::string ann = add("Ann"), bob = add("Bob");
  // Ann asks before Bob, which settles 101 and 102. places() can't settle it, as C++ leaves open
  // which argument of std::pair is evaluated first.
  match(ann);
  match(bob);
  auto place = [&](const std::string& uuid) { return toInt(match(uuid)["arenaRank"].GetNumber()); };
  auto places = [&] { return std::pair(place(ann), place(bob)); };
  auto win = [&](const std::string& winner, const std::string& loser) {
    server.with([&](Realm& realm) { ladder::won(realm, winner, loser); });
    return places();
  };
  EXPECT_EQ(places(), std::pair(101, 102));
  EXPECT_EQ(win(ann, "bazinga80"), std::pair(80, 102));
  EXPECT_EQ(win(ann, "bazinga95"), std::pair(80, 102)) << "he stands below her";
  EXPECT_EQ(win(bob, "bazinga80"), std::pair(80, 81)) << "he has moved down";
  // Bob goes from 81 to 1, and those he passes move down by one, Ann from 80 to 81.
  EXPECT_EQ(win(bob, "bazinga1"), std::pair(81, 1));
  EXPECT_EQ(match(bob)["matchData"].Count(), 0);
  EXPECT_EQ(win(ann, bob), std::pair(1, 2));
  EXPECT_EQ(match(bob)["matchData"].Count(), 1);

  BSONObject best = server.with([](Realm& realm) { return ladder::best(realm); });
  EXPECT_EQ(best.Count(), 100);
  EXPECT_EQ(best[0]["username"], "Ann");
  EXPECT_EQ(best[99]["rank"], 100);
}

}  // namespace
