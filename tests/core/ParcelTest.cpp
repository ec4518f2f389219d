// Goods that leave with a request are on their way, with whom they were sent to, or back: nothing else.
#include "core/Parcels.h"

#include "core/Path.h"
#include "core/Sync.h"
#include "server/Spending.h"
#include "tests/shared/PlayedGame.h"

namespace {

// kPrice is asked twice for a house, once in gems and once in honour; kHonor is the honour that
// Ann starts with.
constexpr Value kPrice = 10, kHonor = 100;

struct ParcelTest : testing::Test {
  TestServer server;
  TestFolder device;
  // Declared last and so destroyed first, while the server and the folder it works with still
  // exist.
  std::unique_ptr<PlayedGame> game;

  ParcelTest() { serve(); }

  // A server that sells a house for gems and honour, unless it is "dear".
  void serve() {
    // The name is checked before anything is paid, so a refused parcel has cost nothing on the
    // server. Payment goes by the syncKey in the request, which stays the same when a parcel is
    // sent again.
    server.with([](Realm& realm) {
      realm.services[service::brotherhoodCreate.name] = [](Call& call) {
        if (call.body["brotherhoodName"] == "dear") return failed("nameTaken");
        bool isPaid = pay(call, call.body["syncKey"].text(), price().lots());
        return isPaid ? success() : failed("poor");
      };
    });
  }
  // A new player, whose honour the server counts.
  void begin() {
    open(annRegisters);
    server.with([](Realm& realm) {
      realm.store.change(record::player, realm.players.find("Ann"))["battles"]["gloryMedals"] = kHonor;
    });
    // The honour was written on the server, and the device learns of it with a heartbeat; without
    // the wait a test could start with too little to pay.
    i().sync.beatSoon();
    EXPECT_TRUE(game->hand.waitUntil([&] { return i().goods.held(good::honor) == kHonor; }));
  }
  void open(WayIn how = {}) { open(device, how); }
  void open(const TestFolder& folder, WayIn how) {
    // The old game has to be gone before the next is made, or two would be running on the same
    // folder for a moment.
    game.reset();
    game = std::make_unique<PlayedGame>(server, folder.path);
    // Added before the player gets in, because a parcel left from an earlier run can arrive as
    // soon as he does.
    i().parcels.add(service::brotherhoodCreate,
                    {.arrived = [this](FieldView, FieldView) { i().goods.inc(good::item, "item1", 1); }});
    EXPECT_TRUE(how ? game->signIn(how) : game->reachesMain()) << game->hand.screen();
  }
  DataEngine& i() { return game->engine(); }
  static Cost price() { return {{good::gem, kPrice}, {good::honor, kPrice}}; }
  // What send returns counts as true when the parcel was refused, hence the negation.
  bool send(const char* name) {
    return !i().parcels.send(service::brotherhoodCreate, price(), "test", {{"brotherhoodName", name}});
  }
  // Tells only that the parcel is no longer underway; houses() shows whether it brought something
  // or came back.
  bool arrives() {
    return game->hand.waitUntil([&] { return !i().parcels.isUnderway(service::brotherhoodCreate); });
  }
  Value houses() { return i().goods.held(good::item, "item1"); }
  // A house counts as 20, the 10 gems and 10 honour it costs, so buying one leaves the sum as it
  // was. Goods on their way are not counted: the sum is 20 lower until the parcel arrives or comes
  // back.
  static Value worth(FieldView db) {
    return db["playerInfo"]["gem"].GetNumber() + db["battles"]["gloryMedals"].GetNumber() +
           2 * kPrice * db["items"]["item1"]["count"].GetNumber();
  }
  Value worth() { return worth(i().d.db); }
  Value worthOnServer() {
    game->hand.advance(3);
    return server.with(
        [](Realm& realm) { return worth(realm.store.read(record::player, realm.players.find("Ann"))); });
  }
};

TEST_F(ParcelTest, BringsWhatItIsForOrComesBackWhole) {
  begin();
  const Value all = worth();
  ASSERT_TRUE(send("house"));
  EXPECT_FALSE(send("house")) << "one at a time";
  EXPECT_EQ(worth(), all - 2 * kPrice);
  ASSERT_TRUE(arrives());
  EXPECT_EQ(houses(), 1);
  EXPECT_EQ(worth(), all);

  ASSERT_TRUE(send("dear"));
  ASSERT_TRUE(arrives());
  EXPECT_EQ(houses(), 1);
  EXPECT_EQ(worth(), all);
  EXPECT_EQ(worthOnServer(), all);
}

TEST_F(ParcelTest, IsPaidWithWhatThePlayerHasJustGot) {
  begin();
  ASSERT_TRUE(i().goods.dec(good::gem, "", i().goods.held(good::gem)));
  // The server first hears that there are no gems left. The 10 that come next are known to the
  // device alone when the parcel leaves, and must still pay for it.
  i().sync.beatSoon();
  game->hand.advance(3);
  i().goods.inc(good::gem, "", kPrice);
  ASSERT_TRUE(send("house"));
  ASSERT_TRUE(arrives());
  EXPECT_EQ(houses(), 1);
  // 90 honour, no gems and a house worth 20 make 110.
  EXPECT_EQ(worthOnServer(), kHonor + kPrice);
}

TEST_F(ParcelTest, LeavesAgainAfterAKillAndIsPaidOnce) {
  begin();
  const Value all = worth();
  // The game is ended at different moments after sending, so that the parcel is caught at
  // different stages. The honour of 100 is enough for all five houses at 10 each.
  for (double moment : {0.0, 0.04, 0.1, 0.5, 3.0}) {
    for (const char* name : {"house", "dear"}) {
      SCOPED_TRACE(std::string(name) + " after " + std::to_string(moment));
      server.with([](Realm& realm) { realm.switches.lose = true; });
      ASSERT_TRUE(send(name));
      game->hand.advance(moment);
      game.reset();
      server.with([](Realm& realm) { realm.switches.lose = false; });
      open();
      ASSERT_TRUE(arrives());
      EXPECT_EQ(worth(), all);
    }
  }
  // The sum would also be right if each parcel had vanished unpaid, so some houses must really
  // have come.
  EXPECT_GT(houses(), 1) << "nothing has reached the server";
  EXPECT_EQ(worthOnServer(), all);
}

// The last heartbeat told that the goods were gone, and the parcel never left.
TEST_F(ParcelTest, LeavesFromAnotherDeviceIfTheFirstOneIsLost) {
  begin();
  const Value all = worth();
  TestFolder others[2];
  for (int n = 0; n < 2; ++n) {
    const char* name = n == 0 ? "house" : "dear";
    // Gives the device time to tell the server how things stand, since its game is dropped just
    // below.
    game->hand.advance(3);
    BSONObject parcels{
        {name, BSONObject{{"service", service::brotherhoodCreate.name},
                          {"request", BSONObject{{"brotherhoodName", name}, {"syncKey", name}}},
                          {"goods", written(price().lots())}}}};
    game.reset();
    server.with([&](Realm& realm) {
      // Puts the player into the state after such a heartbeat: 10 gems and 10 honour less, both
      // noted under the parcel's key, and the parcel itself in playerInfo.
      Field player = realm.store.change(record::player, realm.players.find("Ann")),
            playerInfo = player["playerInfo"];
      playerInfo["gem"].IncNumber(-kPrice);
      player["battles"]["gloryMedals"].IncNumber(-kPrice);
      putAt(player, "playerInfo.spentHonor.#", kPrice, name);
      playerInfo["syncKeys"][name] = realm.time.now();
      playerInfo["parcels"] = parcels;
    });
    // The folder is new, so all this device knows of the parcel comes from the server.
    open(others[n], annLogsIn);
    ASSERT_TRUE(arrives());
    EXPECT_EQ(worth(), all) << name;
  }
  EXPECT_EQ(houses(), 1);
}

}  // namespace
