// What the server gets of a player who attacks.
#include "battle/Sample.h"

#include "server/Call.h"
#include "server/Samples.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Sets a guest's battle counter by hand, calls uploadSample and looks at what reaches the server.
// Counts 1 and 2 must leave no sample, count 3 must. The request is recorded on its way in, so the
// test can check both the stored sample and the raw body.
TEST(Sample, EveryThirdAttackSendsWhatThePlayerHasButNoSecret) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.tryAsGuest()) << game.hand.screen();
  std::string body;
  server.with([&](Realm& realm) {
    auto& service = realm.services[service::uploadSingularSample.name];
    // The capture copies the old service before the assignment replaces it, so the call is noted
    // and then still answered as usual.
    service = [&body, keep = service](Call& call) {
      body = call.body.Print();
      return keep(call);
    };
  });
  auto last = [&] {
    game.hand.advance(1);
    game.hand.settle();
    return server.with([](Realm& realm) { return BSONObject(realm.store.read(record::sample)); });
  };

  game.engine().enableHeartbeat = false;  // its answer would bring the server's medals
  Field db = game.engine().d.db;
  db["battles"] =
      BSONObject{{"gloryMedals", 7}, {"attackReports", DataTree::arr()}, {"defenseReports", DataTree::arr()}};
  for (const char* secret : {"password", "permKey", "memKey"}) db["playerInfo"][secret] = "open sesame";
  for (int count : {1, 2}) {
    db["battles"]["battleCount"] = count;
    uploadSample(game.engine());
  }
  EXPECT_FALSE(last());

  db["battles"]["battleCount"] = 3;
  uploadSample(game.engine());
  BSONObject sample = last();
  EXPECT_EQ(sample["playerInfo"]["gem"], 500);
  EXPECT_EQ(sample["units"], db["units"]);
  EXPECT_EQ(sample["battles"]["battleCount"], 3);
  // The reports are left out of what is sent, but the player's own record must keep them.
  for (const char* reports : {"attackReports", "defenseReports"}) {
    EXPECT_FALSE(sample["battles"].HasField(reports));
    EXPECT_TRUE(db["battles"].HasField(reports));
  }
  // Searching the raw body also finds a secret that was sent but not stored.
  for (const char* secret : {"open sesame", "password", "permKey", "memKey"})
    EXPECT_EQ(body.find(secret), std::string::npos) << secret;
  // Shows that a body was recorded at all; an empty string would pass the searches above.
  EXPECT_NE(body.find("\"gloryMedals\":7"), std::string::npos);
}

}  // namespace
