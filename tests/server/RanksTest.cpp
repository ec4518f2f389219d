/*
 * Asks a running server for its ranking and checks the order of players and brotherhoods by
 * gloryMedals. Ann is written straight into the store first, then begins a session and asks as a
 * client would. Equal medals still get ranks of their own, in the order of names: Alba is 4th and
 * Bo 5th, both with 500.
 */
#include "server/Call.h"
#include "tests/server/Caller.h"
#include "tests/shared/TestServer.h"

namespace {

TEST(Ranks, PlayersAndBrotherhoodsStandByHonor) {
  TestServer server;
  Caller ann{server.options.port};
  ann.password = "correct horse";
  ann.uuid = server.with([&](Realm& realm) {
    std::string uuid =
        realm.players.make({.name = "Ann", .password = ann.password, .permKey = "K", .memKey = 7});
    Field player = realm.store.change(record::player, uuid);
    player["playerInfo"]["uuid"] = uuid;
    player["playerInfo"]["username"] = "Ann";
    player["playerInfo"]["secret"] = "hers";
    player["interact"]["ubid"] = "loners";
    // Puts Ann between Cleo's 1200 and the 500 of those below, hence the rank of 3.
    player["battles"]["gloryMedals"] = 700;
    return uuid;
  });
  ann.begin();
  BSONObject answer = ann.serve(service::getRank, {{"v3", true}, {"nation", "FR"}}).secret;
  std::string all;
  for (FieldView one : answer["playerRank"])
    all += one["rank"].Print() + ' ' + one["username"].text() + ' ' + one["gloryMedals"].Print() + '\n';
  EXPECT_EQ(all,
            "1 grown 1240\n2 Cleo 1200\n3 Ann 700\n4 Alba 500\n5 Bo 500\n"
            "6 Dora 500\n7 Emil 500\n8 Finn 500\n9 Greta 500\n10 Hana 500\n");
  EXPECT_EQ(answer["playerHonorRank"], 3);
  all.clear();
  for (FieldView one : answer["brotherhoodRank"])
    all += one["rank"].Print() + ' ' + one["brotherhoodName"].text() + ' ' + one["brotherhoodIcon"].text() +
           ' ' + one["gloryMedals"].Print() + '\n';
  EXPECT_EQ(all, "1 Gatekeepers bro1 1000\n2 Lanterns bro2 1000\n3 Cranes bro3 500\n") << "loners are none";
  EXPECT_EQ(answer["worldDominationRank"].Print(), "[]");
  // The secret stored with her must not travel with her rank.
  EXPECT_EQ(answer.Print().find("hers"), std::string::npos);
}

}  // namespace
