// Players hear of the world war from a real server.
#include "core/BuffManager.h"
#include "core/Cities.h"
#include "core/Opponents.h"
#include "core/Ranks.h"
#include "server/Players.h"
#include "server/Realm.h"
#include "tests/shared/PlayedGame.h"

namespace {

// The same id names the city in the realm's worldWar record, in cityXSON and in the player's
// occupiedCitiesData.
const std::string kBern = "fcb77477-f0ab-42d7-0dc1-2b1a29e134e0";

struct HeldCityTest : TwoDevices, testing::WithParamInterface<bool> {};
INSTANTIATE_TEST_SUITE_P(Of, HeldCityTest, testing::Bool(),
                         [](auto& isPlain) { return isPlain.param ? "AnyServer" : "OurServer"; });

// The player holds the capital of another nation, and the next time he starts the game he doesn't.
TEST_P(HeldCityTest, WhatItBringsLastsAsLongAsItIsHeld) {
  if (GetParam()) server.speakPlainly();
  open(device);
  signIn(annRegisters);
  // Looks the game up at each call, so it also works for the one that give opens later.
  auto isTold = [&] { return game->engine().cities.cityXSON()[kBern].IsObject(); };
  ASSERT_TRUE(game->hand.waitUntil(isTold));
  DataEngine& i = game->engine();
  EXPECT_EQ(i.cities.cityXSON().Count(), 419);
  EXPECT_FALSE(i.opponents.isAtWar("CH"));
  EXPECT_EQ(i.bm.cityBuff["heavyInfantry"].health, 0);
  EXPECT_TRUE(i.ranks.list("worldWarRank").IsArray());

  // Copies, because give destroys this game with its engine, and i then refers to nothing.
  std::string uuid = i.d.uuid, nation = game->player()["nation"].str();
  // Makes somebody the owner in the realm's record, then starts the game anew. The change is saved
  // before the new game opens, so that game can only meet the new owner.
  auto give = [&](const std::string& owner, const std::string& itsNation) {
    server.with([&](Realm& realm) {
      Field city = realm.store.change("worldWar")["cities"][kBern];
      city["ownerList3"] = BSONObject::arr({owner});
      city["ownerInfo3"]["brotherhoodNation"] = itsNation;
      city["occupyTime3"] = 5;
      realm.store.save();
    });
    game.reset();
    open(device);
    ASSERT_TRUE(game->reachesMain());
    ASSERT_TRUE(game->hand.waitUntil(isTold));
  };
  give(uuid, nation);
  DataEngine& again = game->engine();
  EXPECT_EQ(again.d.db["citiesCache"]["occupied"], BSONObject::arr({kBern}));
  EXPECT_EQ(game->player()["king"]["occupiedCitiesData"][kBern].Print(),
            R"({"lootLeft":3,"resetTime":5,"countdown":0})");
  // The server learns of the loot only from what the game sends it, so this is polled and not read
  // once.
  EXPECT_TRUE(game->soon([&] {
    return server.with([&](Realm& realm) {
      FieldView king = realm.store.read(record::player, uuid)["playerInfo"]["king"];
      return king["occupiedCitiesData"][kBern]["lootLeft"] == 3;
    });
  }));
  // Holding the capital raises the health from 0 to 2 and puts the player at war with its nation.
  EXPECT_EQ(again.bm.cityBuff["heavyInfantry"].health, 2);
  EXPECT_TRUE(again.opponents.isAtWar("CH"));

  // The engine behind again goes as well, so the lines below ask the game afresh.
  give("somebody", "CH");
  EXPECT_EQ(game->engine().d.db["citiesCache"]["occupied"].Count(), 0);
  EXPECT_EQ(game->player()["king"]["occupiedCitiesData"].Count(), 0);
  EXPECT_EQ(game->engine().bm.cityBuff["heavyInfantry"].health, 0);
  EXPECT_FALSE(game->engine().opponents.isAtWar("CH"));
}

}  // namespace
