// Troops that are sent to a city are there, at home or on their way: nowhere else, and never twice.
#include "core/Cities.h"
#include "core/Deeds.h"
#include "core/Parcels.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "nation/CityLoot.h"
#include "nation/Deployment.h"
#include "nation/NationRules.h"
#include "net/RemoteDatabaseX.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Sends troops to a war over Bern and checks after each disturbance where they are. A played game
// deploys against a test server, arrives() waits until the parcel is no longer under way, and the
// tests then compare the troops at home with the realm's record of the city. They cover a victory
// with its rewards, a war that has closed, losses learnt just before departure, and games killed
// while troops are travelling. The sum of troops at home and in the city is the measure
// throughout, so both sides are counted by the same function.
const std::string kBern = "fcb77477-f0ab-42d7-0dc1-2b1a29e134e0", kBakers = "bakers";

struct DeploymentTest : testing::Test {
  TestServer server;
  TestFolder device;
  std::unique_ptr<PlayedGame> game;

  // He is in a brotherhood, and there is a war over Bern to which no guard comes.
  DeploymentTest() {
    // The player must exist before he can join, and the changes are saved before the war is begun
    // from the console.
    server.with([](Realm& realm) {
      settleExample(realm, "grown");
      brotherhoods::found(realm, {.name = "Bakers", .icon = "bro1", .nation = "FR", .desc = ""}, kBakers);
      brotherhoods::join(realm, kBakers, realm.players.find("grown"));
      realm.store.change(record::player, realm.players.find("grown"))["units"]["undead"] =
          7;  // they stay at home
      realm.store.save();
    });
    server.type("war Bern");
    server.with([](Realm& realm) {
      // The command has to run first, since it is what opens the war whose guard is called off
      // here.
      realm.store.change("worldWar")["cities"][kBern].RemoveField("guardComes");
      realm.store.save();
    });
    open();
  }
  void open() {
    // Asked before the reset, after which it would be true every time.
    bool isNew = !game;
    // The old game is gone before the next one opens the same folder.
    game.reset();
    game = std::make_unique<PlayedGame>(server, device.path);
    if (isNew) {
      EXPECT_TRUE(game->reachesStart());
      game->logIn("grown", "grown");
    }
    EXPECT_TRUE(game->reachesMain()) << game->hand.screen();
    // The game refuses a deployment until it has heard of the war, so tests can send troops as
    // soon as this returns.
    EXPECT_TRUE(game->hand.waitUntil([&] { return isCityAtWar(i(), kBern); }));
  }
  DataEngine& i() { return game->engine(); }
  // part(2) is half of each type and part(1) the whole army, by what the game knows at the moment
  // of the call.
  PerUnit<Value> part(Value of) {
    PerUnit<Value> troops{};
    for (std::string_view type : kUnitTypes) troops[type] = i().d.db["units"][type]["own"].GetNumber() / of;
    return troops;
  }
  // Works for the player's units, for an army in a city and for what a sync reports, because all
  // three keep a number under "own" for each type.
  static Value count(FieldView units) {
    Value all = 0;
    for (std::string_view type : kUnitTypes) all += units[type]["own"].GetNumber();
    return all;
  }
  Value atHome() { return count(i().d.db["units"]); }
  bool arrives() {
    // The parcel gets a moment to leave, or one not yet sent could pass for one that has arrived.
    // Arriving means only that the matter is settled: the troops may have been turned back.
    game->hand.advance(0.1);
    return game->hand.waitUntil([&] { return !i().parcels.isUnderway(service::uploadCityBattleDetails); });
  }
  // Those that he has of wars, by their types.
  std::map<std::string, FieldView> letters() {
    std::map<std::string, FieldView> all;
    for (FieldView letter : FieldView(i().d.db)["interact"]["messages"])
      if (letter["ucid"] == kBern) all[letter["msgType"].str()] = letter;
    return all;
  }
  BSONObject bern() {
    // A copy is returned, so that it can be read after the realm is left.
    return server.with(
        [](Realm& realm) { return BSONObject(realm.store.read("worldWar")["cities"][kBern]); });
  }
};

TEST_F(DeploymentTest, HalfOfAnArmyTakesACity) {
  const Value all = atHome(), timeSand = game->player()["timeSand"]["curPoints"].GetNumber();
  int deployments = 0;
  // Counts deployments as other parts of the game hear of them: one for each sending, none for the
  // refused empty one.
  i().deeds.done.connect([&](const Done& done) { deployments += done.deed == deed::deploy; });
  BSONObject paid;  // as it is told to a server that doesn't know it yet
  server.with([&paid](Realm& realm) {
    auto& upload = realm.services[service::uploadSyncData.name];
    // The real handler is kept and still does the work; this one only notes what the game says it
    // has spent.
    upload = [&paid, real = upload](Call& call) {
      paid = call.body["reduceData"];
      return real(call);
    };
  });
  EXPECT_EQ(i().nation.deploy(kBern, {}).key, "DeployMoreHint");
  ASSERT_FALSE(i().nation.deploy(kBern, part(2)));
  ASSERT_TRUE(arrives());
  EXPECT_EQ(all - atHome(), 195);
  EXPECT_NEAR(static_cast<double>(timeSand - game->player()["timeSand"]["curPoints"].GetNumber()), 435, 60);
  EXPECT_EQ(game->player()["wwBattleCount"], 1);
  EXPECT_EQ(deployments, 1);
  // The server's handler writes paid, so it is read from inside the realm too.
  ASSERT_TRUE(game->hand.waitUntil([&] { return server.with([&](Realm&) { return paid.Count() > 0; }); }));
  EXPECT_EQ(count(paid["units"]), 195);
  EXPECT_EQ(paid["units"]["heavyInfantry"]["population"],
            i().units.getCurrentUnitPopulationByType("heavyInfantry"));
  EXPECT_GT(paid["tsCost"], 0);
  BSONObject city = bern();
  ASSERT_EQ(city["battling"].Count(), 1) << city.Print();
  EXPECT_NEAR(static_cast<double>(city["battleScore"][i().d.uuid]["score"].GetNumber()), 300, 5);

  // The war can be joined for exactly an hour, and the extra second takes it past its end.
  server.type("time +1h");
  server.type("time +1s");
  game->hand.advance(1);
  i().r.request(service::queryCitiesDataByIDs, {{"requestedCitiesID", BSONObject::arr({kBern})}});
  ASSERT_TRUE(game->hand.waitUntil([&] { return isCityOwner(i(), kBern); }));

  // Letters come with the heartbeat, which is asked for now instead of being waited for.
  i().sync.beatSoon();
  ASSERT_TRUE(game->hand.waitUntil([&] { return letters().size() == 3; })) << letters().size();
  FieldView rewards = letters()["CityRankRewards"]["rewards"];
  // Each point brings 50 money, 1 time sand and 2 civilizationRes, so 300 points give 15,000, 300
  // and 600. The margins follow from the 5 points allowed for the score: 250, 5 and 10.
  EXPECT_NEAR(static_cast<double>(rewards["money"].GetNumber()), 15'000, 250) << rewards.Print();
  EXPECT_NEAR(static_cast<double>(rewards["timeSand"].GetNumber()), 300, 5);
  EXPECT_NEAR(static_cast<double>(rewards["civilizationRes"].GetNumber()), 600, 10);
  EXPECT_EQ(rewards["chest"], 1);
  EXPECT_EQ(letters()["CityOccupied"]["ucid"], kBern);
  EXPECT_EQ(letters()["BroCityRewards"]["rewards"]["money"], 1000);
  EXPECT_EQ(letters()["BroCityRewards"]["winnerName"], "grown");

  // Three lootings are allowed with a pause after each. When they are used up the reason is
  // another one: gone, not wait.
  for (Value left = 3; left > 0; --left) {
    EXPECT_EQ(getOccupiedCityLootLeft(i(), kBern), left);
    EXPECT_FALSE(occupiedCityLoot(i(), kBern));
    game->hand.advance(1);
    game->press("BetOK");
    EXPECT_TRUE(occupiedCityLoot(i(), kBern)) << "he has to wait";
    game->hand.advance(10);
  }
  EXPECT_EQ(occupiedCityLoot(i(), kBern).reason, Refusal::gone);
}

TEST_F(DeploymentTest, WhoComesTooLateComesBack) {
  const Value all = atHome(), gems = game->player()["gem"].GetNumber(),
              timeSand = game->player()["timeSand"]["curPoints"].GetNumber();
  server.with([](Realm& realm) {
    // The war is closed on the server alone. The game still believes in it and sends the troops,
    // and everything has to be undone when the answer comes: troops, gems, time sand and the count
    // of battles.
    realm.store.change("worldWar")["cities"][kBern].RemoveField("isOpen");
    realm.store.save();
  });
  ASSERT_FALSE(i().nation.deploy(kBern, part(2), 1));
  ASSERT_TRUE(arrives());
  EXPECT_EQ(atHome(), all);
  EXPECT_EQ(game->player()["gem"], gems);
  EXPECT_GE(game->player()["timeSand"]["curPoints"], timeSand);
  EXPECT_EQ(game->player()["wwBattleCount"].GetNumber(), 0);
}

// The heartbeat that goes before them brings the news of an attack on him.
TEST_F(DeploymentTest, WhoHasFallenMeanwhileIsSentNowhere) {
  const Value all = atHome();
  server.type("report grown robbery.json");
  i().sync.setUnits();
  // He sends all he knows of, but the heartbeat tells him first that 5 have fallen. The order
  // can't be met any more, so nobody leaves and he reads how many are missing.
  ASSERT_FALSE(i().nation.deploy(kBern, part(1)));
  ASSERT_TRUE(arrives());
  EXPECT_TRUE(game->reads("Still missing: 5 "));
  EXPECT_FALSE(game->hand.sees("ToastMsg/" + game->text("DeployWaitServer")));
  EXPECT_EQ(atHome(), all - 5);
  server.speakPlainly();  // nobody hears that they have come
  // The order is made anew from the troops that are left, and now all of them go.
  ASSERT_FALSE(i().nation.deploy(kBern, part(1)));
  EXPECT_TRUE(game->toasts("DeployWaitServer"));
  ASSERT_TRUE(arrives());
  EXPECT_EQ(atHome(), 0);
}

// His brotherhood holds the field, so nobody falls.
TEST_F(DeploymentTest, AKillLosesNobody) {
  server.with([](Realm& realm) {
    realm.store.change("worldWar")["cities"][kBern]["field"] = kBakers;
    realm.store.save();
  });
  const Value all = atHome();
  auto inBern = [&] {
    Value troops = 0;
    // The copy has a name because the loop walks through views into it, which a temporary would
    // not outlive.
    const BSONObject city = bern();
    for (FieldView army : city["battling"]) troops += count(army["units"]);
    return troops;
  };
  // The kill comes before, during or well after the sending. In each case the troops must be found
  // again, and none counted twice.
  for (double moment : {0.0, 0.1, 3.0}) {
    SCOPED_TRACE(moment);
    server.with([](Realm& realm) { realm.switches.lose = true; });
    // Only a quarter goes each time, so some are left for the later rounds even if all parcels
    // arrive.
    ASSERT_FALSE(i().nation.deploy(kBern, part(4)));
    game->hand.advance(moment);
    game.reset();
    server.with([](Realm& realm) { realm.switches.lose = false; });
    game = std::make_unique<PlayedGame>(server, device.path);
    ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
    ASSERT_TRUE(arrives());
    ASSERT_TRUE(game->hand.waitUntil([&] { return isCityAtWar(i(), kBern); }));
    // Whether the parcel got through may differ from round to round; the sum may not.
    EXPECT_EQ(atHome() + inBern(), all);
  }
  EXPECT_GT(inBern(), 0) << "nothing has reached the server";
  // Time for the game to tell the server of its troops, whose own record must then agree with what
  // the player sees.
  game->hand.advance(3);
  Value known = server.with([](Realm& realm) {
    return count(realm.store.read(record::player, realm.players.find("grown"))["units"]);
  });
  EXPECT_EQ(known, atHome());
}

}  // namespace
