// What players learn of the world's cities.
#include "server/Call.h"
#include "server/Examples.h"
#include "server/Versions.h"
#include "server/WarLetters.h"
#include "tests/shared/TestServer.h"

namespace {

// The city that "war Bern" opens to attack, by the ID under which the records and answers keep it.
const std::string kBern = "fcb77477-f0ab-42d7-0dc1-2b1a29e134e0";

// Calls the nation's services as the example player grown, without a connection. ask puts its
// argument under "query", and send passes a body on as it is. Neither writes the session to his
// account, so a test of a service that compares the two has to do so itself.
struct NationTest : testing::Test {
  TestServer server;

  BSONObject ask(const Service& service, const BSONObject& query = BSONObject::obj()) {
    return send(service, BSONObject{{"query", query}});
  }
  BSONObject send(const Service& service, const BSONObject& body) {
    return server.with([&](Realm& realm) {
      settleExample(realm, "grown");
      Session session{.id = "s"};
      Call call{.realm = realm,
                .body = body,
                .session = session,
                .address = "",
                .uuid = realm.players.find("grown")};
      return realm.services.at(service.name)(call);
    });
  }
};

TEST_F(NationTest, CitiesAreToldOnceAndThenWhenTheyChange) {
  BSONObject all = ask(service::queryCitiesData)["citiesData"];
  ASSERT_EQ(all["majorCitiesData"].Count(), 419);
  FieldView bern = all["majorCitiesData"][kBern];
  EXPECT_EQ(bern["ownerInfo3"]["brotherhoodName"], "Guard of Bern");
  EXPECT_FALSE(bern["battling"]);
  EXPECT_TRUE(all["occupiedCitiesData3"].IsObject()) << "he holds none, which is told too";
  EXPECT_TRUE(all["playerRankData3"].IsArray());

  // Lets the war begin at a later time than that of the first answer, so that it counts as news.
  server.type("time +1s");
  EXPECT_EQ(server.type("war Nowhere"), "There is no war over a city \"Nowhere\"");
  EXPECT_EQ(server.type("war Bern"), "Bern can be attacked now");
  EXPECT_EQ(server.type("war Bern"), "Bern is at war already");
  // Fewer than twenty of the 419 cities come now, and battling has turned from false into a list.
  // The garrison is held back, and the ranks come only when asked for.
  BSONObject changed = ask(service::queryCitiesDataByIDs)["citiesData"];
  EXPECT_TRUE(changed["requestedCitiesData"][kBern]["battling"].IsArray());
  EXPECT_FALSE(changed["requestedCitiesData"][kBern].HasField("garrison"));
  EXPECT_LT(changed["requestedCitiesData"].Count(), 20);
  EXPECT_FALSE(changed.HasField("playerRankData3"));

  server.type("time +23h");
  // After so long a time all cities are told again, not only the changed ones. updateRank brings
  // the rank lists, which must agree with what getRank says.
  BSONObject later = ask(service::queryCitiesDataByIDs, {{"updateRank", true}})["citiesData"];
  EXPECT_EQ(later["requestedCitiesData"].Count(), 419);
  FieldView first = later["brotherhoodRankData3"][0];
  EXPECT_GT(first["score"], 0);
  EXPECT_EQ(ask(service::getRank)["worldDominationRank"][0], first);
}

TEST_F(NationTest, OfThousandsOfArmiesTheNewestHundredAreShown) {
  ask(service::queryCitiesData);
  server.type("war Bern");
  server.with([](Realm& realm) {
    // The war must have begun before this: in peace battling is false and no list. Whatever stands
    // in it is cleared, so that the IDs run from 0 to 12,499 and equal the positions.
    Field armies = realm.store.change("worldWar")["cities"][kBern]["battling"];
    armies.Clear();
    for (int n = 0; n < 12'500; ++n) armies.Add(BSONObject{{"id", n}, {"units", BSONObject::obj()}});
  });
  BSONObject cities = ask(service::queryCitiesData)["citiesData"];
  FieldView shown = cities["majorCitiesData"][kBern]["battling"];
  ASSERT_EQ(shown.Count(), 100);
  // The last hundred are shown in their old order, 12,400 to 12,499, so the newest stands at the
  // end.
  EXPECT_EQ(shown[99]["id"], 12'499);
  EXPECT_EQ(server.with([](Realm& realm) {
    return realm.store.read("worldWar")["cities"][kBern]["battling"].Count();
  }),
            12'500)
      << "all fight";
}

TEST_F(NationTest, WhoHasNoPointsInAWarGetsNoReward) {
  server.with([](Realm& realm) {
    // An outcome made by hand, with nothing but the scores: the letters are tested without
    // fighting a war.
    WorldWar::Outcome war{.city = kBern, .record = {{"battleScore", DataTree::obj()}}};
    for (auto [name, points] : {std::pair("grown", 0), {"Cleo", 1}}) {
      settleExample(realm, name);
      war.record["battleScore"][realm.players.find(name)] = BSONObject{{"score", points}};
    }
    sendWarLetters(realm, war, gameSettings(realm));
    for (auto [name, chests] : {std::pair("grown", 0), {"Cleo", 1}}) {
      // Adds up the chests of all letters about Bern, so it doesn't matter whether somebody
      // without points gets a letter or none.
      Value found = 0;
      for (FieldView letter :
           realm.store.read(record::player, realm.players.find(name))["interact"]["messages"])
        if (letter["ucid"] == kBern) found += letter["rewards"]["chest"].GetNumber();
      EXPECT_EQ(found, chests) << name;
    }
  });
}

TEST_F(NationTest, TheWorldWarAsksForAPalace) {
  // Level 4 is refused for the palace. Level 5 passes that check and is stopped by the next, which
  // shows that 5 is enough.
  for (auto [palaceLv, reason] : {std::pair(4, "WWNeedPalace"), {5, "AllianceMemberOnly"}}) {
    server.with([&](Realm& realm) {
      settleExample(realm, "grown");
      std::string uuid = realm.players.find("grown");
      realm.store.change(record::player, uuid)["buildings"]["palaceLv"] = palaceLv;
      // The same ID as in send, so that the request is taken as coming from his session.
      realm.store.change(record::account, uuid)["session"] = "s";
    });
    EXPECT_EQ(send(service::uploadCityBattleDetails, {{"ucid", kBern}, {"syncKey", newGuid()}})["failReason"],
              reason);
  }
}

}  // namespace
