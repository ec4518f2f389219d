// Troops that are sent to a city are there, at home or on their way: nowhere else, and never twice.
#include "core/Cities.h"
#include "core/Deeds.h"
#include "core/Parcels.h"
#include "nation/Deployment.h"
#include "nation/NationRules.h"
#include "net/RemoteDatabaseX.h"
#include "server/Examples.h"
#include "server/Realm.h"
#include "tests/shared/PlayedGame.h"

namespace {

const std::string kBern = "fcb77477-f0ab-42d7-0dc1-2b1a29e134e0";

struct DeploymentTest : testing::Test {
  TestServer server;
  TestFolder device;
  std::unique_ptr<PlayedGame> game;

  // He is in a brotherhood, and there is a war over Bern to which no guard comes.
  DeploymentTest() {
    server.with([](Realm& realm) {
      settleExample(realm, "grown");
      realm.store.change(record::player, realm.players.find("grown"))["interact"]["ubid"] = "b";
      realm.store.save();
    });
    server.type("war Bern");
    server.with([](Realm& realm) {
      realm.store.change("worldWar")["cities"][kBern].RemoveField("guardComes");
      realm.store.save();
    });
    open();
  }
  void open() {
    bool isNew = !game;
    game.reset();
    game = std::make_unique<PlayedGame>(server, device.path);
    if (isNew) {
      EXPECT_TRUE(game->reachesStart());
      game->logIn("grown", "grown");
    }
    EXPECT_TRUE(game->reachesMain()) << game->hand.screen();
    EXPECT_TRUE(game->hand.waitUntil([&] { return isCityAtWar(i(), kBern); }));
  }
  DataEngine& i() { return game->engine(); }
  PerUnit<Value> part(Value of) {
    PerUnit<Value> troops{};
    for (std::string_view type : kUnitTypes) troops[type] = i().d.db["units"][type]["own"].GetNumber() / of;
    return troops;
  }
  static Value count(FieldView units) {
    Value all = 0;
    for (std::string_view type : kUnitTypes) all += units[type]["own"].GetNumber();
    return all;
  }
  Value atHome() { return count(i().d.db["units"]); }
  bool arrives() {
    game->hand.advance(0.1);
    return game->hand.waitUntil([&] { return !i().parcels.isUnderway(service::uploadCityBattleDetails); });
  }
  BSONObject bern() {
    return server.with(
        [](Realm& realm) { return BSONObject(realm.store.read("worldWar")["cities"][kBern]); });
  }
};

TEST_F(DeploymentTest, HalfOfAnArmyTakesACity) {
  const Value all = atHome(), timeSand = game->player()["timeSand"]["curPoints"].GetNumber();
  int deployments = 0;
  i().deeds.done.connect([&](const Done& done) { deployments += done.deed == deed::deploy; });
  EXPECT_EQ(i().nation.deploy(kBern, {}).key, "DeployMoreHint");
  ASSERT_FALSE(i().nation.deploy(kBern, part(2)));
  ASSERT_TRUE(arrives());
  EXPECT_EQ(all - atHome(), 195);
  EXPECT_NEAR(static_cast<double>(timeSand - game->player()["timeSand"]["curPoints"].GetNumber()), 435, 60);
  EXPECT_EQ(game->player()["wwBattleCount"], 1);
  EXPECT_EQ(deployments, 1);
  BSONObject city = bern();
  ASSERT_EQ(city["battling"].Count(), 1) << city.Print();
  EXPECT_NEAR(static_cast<double>(city["battleScore"][i().d.uuid]["score"].GetNumber()), 300, 5);

  server.type("time +1h");
  server.type("time +1s");
  game->hand.advance(1);
  i().r.request(service::queryCitiesDataByIDs, {{"requestedCitiesID", BSONObject::arr({kBern})}});
  EXPECT_TRUE(game->hand.waitUntil([&] { return isCityOwner(i(), kBern); }));
}

TEST_F(DeploymentTest, WhoComesTooLateComesBack) {
  const Value all = atHome();
  server.with([](Realm& realm) {
    realm.store.change("worldWar")["cities"][kBern].RemoveField("isOpen");
    realm.store.save();
  });
  ASSERT_FALSE(i().nation.deploy(kBern, part(2), 1));
  ASSERT_TRUE(arrives());
  EXPECT_EQ(atHome(), all);
  EXPECT_EQ(game->player()["wwBattleCount"].GetNumber(), 0);
}

TEST_F(DeploymentTest, AKillLosesNobody) {
  const Value all = atHome();
  for (double moment : {0.0, 0.1, 3.0}) {
    SCOPED_TRACE(moment);
    const Value before = atHome();
    server.with([](Realm& realm) { realm.switches.lose = true; });
    ASSERT_FALSE(i().nation.deploy(kBern, part(4)));
    game->hand.advance(moment);
    game.reset();
    server.with([](Realm& realm) { realm.switches.lose = false; });
    game = std::make_unique<PlayedGame>(server, device.path);
    ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
    ASSERT_TRUE(arrives());
    ASSERT_TRUE(game->hand.waitUntil([&] { return isCityAtWar(i(), kBern); }));
    EXPECT_TRUE(atHome() == before || game->player()["wwBattleCount"] > 0);
  }
  EXPECT_LT(atHome(), all) << "nothing has reached the server";
  game->hand.advance(3);
  Value known = server.with([](Realm& realm) {
    return count(realm.store.read(record::player, realm.players.find("grown"))["units"]);
  });
  EXPECT_EQ(known, atHome());
}

}  // namespace
