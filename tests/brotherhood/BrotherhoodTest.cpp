// Players lead a brotherhood together: what one does, the others have with their next heartbeat.
#include "brotherhood/BrotherhoodRules.h"

#include "core/Goods.h"
#include "core/Membership.h"
#include "core/Parcels.h"
#include "core/Sync.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "tests/shared/PlayedGame.h"

namespace {

// Calls the rules of a brotherhood directly, without pressing buttons, and waits until the effect
// shows in the games concerned. Up to two players share a server, and a change made by one reaches
// the other through a later heartbeat. Several tests drop the server's answers or kill the game at
// chosen moments, then check that a request has counted exactly once or not at all. For that the
// fixture can cut a game off from its disk, restart it from the same folder, or open the account
// on another device.
struct BrotherhoodTest : testing::Test {
  TestServer server;
  TestFolder devices[3];

  std::unique_ptr<PlayedGame> open(int device, const WayIn& who) {
    return std::make_unique<PlayerByHand>(server, devices[device], who, 1);
  }
  // As if somebody took the device away: what is not on the disk by now never gets there.
  static void kill(std::unique_ptr<PlayedGame>& game) {
    // Set before the game is destroyed, so that nothing it writes while closing reaches the disk
    // either.
    game->platform.files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
    game.reset();
  }
  // Names no way in, so the game starts from what the folder still holds.
  std::unique_ptr<PlayedGame> wake(int device) {
    return std::make_unique<PlayerByHand>(server, devices[device], WayIn(), 1);
  }
  void lose(bool answers) {
    server.with([&](Realm& realm) { realm.switches.lose = answers; });
  }
  static BrotherhoodRules& of(PlayedGame& game) { return game.engine().brotherhood; }
  static bool comes(PlayedGame& game, const std::function<bool()>& what) { return game.hand.waitUntil(what); }
};

TEST_F(BrotherhoodTest, ARecordTravelsOnlyWhenItHasChanged) {
  // Shared with the server, because the function added below stays registered after this test body
  // has ended.
  auto brought = std::make_shared<std::vector<std::string>>();  // by each heartbeat
  server.with([&](Realm& realm) {
    // Added behind the existing parts, to see what they have put into the answer.
    realm.heartbeatParts.push_back([brought](Call&, Field answer) {
      brought->emplace_back(answer.HasField("newBrotherhoodData")  ? "whole"
                            : answer.HasField("brotherhoodUpdate") ? "update"
                                                                   : "nothing");
    });
  });
  auto last = [&] { return server.with([&](Realm&) { return brought->back(); }); };
  auto alba = open(0, logsIn("Alba"));
  ASSERT_TRUE(comes(*alba, [&] { return of(*alba).members().size() == 2; }));
  EXPECT_EQ(server.with([&](Realm&) { return brought->front(); }), "whole");
  // Enough time for further heartbeats while nothing changes.
  alba->hand.advance(3);
  EXPECT_EQ(last(), "nothing");
  server.with([](Realm& realm) { brotherhoods::change(realm, "gatekeepers")["money"] = 5; });
  ASSERT_TRUE(comes(*alba, [&] { return of(*alba).record()["money"] == 5; }));
  EXPECT_EQ(last(), "update");
}

TEST_F(BrotherhoodTest, IsJoinedLedAndLeft) {
  auto alba = open(0, logsIn("Alba")), cleo = open(1, logsIn("Cleo"));
  ASSERT_TRUE(comes(*alba, [&] { return of(*alba).members().size() == 2; }));
  EXPECT_EQ(of(*alba).record()["lv"], 3);
  EXPECT_TRUE(isPresident(alba->engine()));
  // Copied as text, because the list of members changes during the test.
  const std::string bo = of(*alba).members()[1].key(), she = cleo->engine().d.uuid;

  // These calls return a refusal, so false means that the request is on its way. Its effect comes
  // later, hence the wait after each step.
  ASSERT_FALSE(of(*cleo).apply("gatekeepers"));
  ASSERT_TRUE(comes(*cleo, [&] { return of(*cleo).hasApplied("gatekeepers"); }));
  ASSERT_TRUE(comes(*alba, [&] { return of(*alba).applicants().size() == 1; }));
  ASSERT_FALSE(of(*alba).accept(she));
  ASSERT_TRUE(comes(*alba, [&] { return of(*alba).members().size() == 3; }));
  ASSERT_TRUE(comes(*cleo, [&] { return of(*cleo).members().size() == 3; }));
  // Cleo is a plain member, so her own game refuses at once.
  EXPECT_TRUE(of(*cleo).kick(bo));

  ASSERT_FALSE(of(*alba).kick(she));
  ASSERT_TRUE(comes(*alba, [&] { return of(*alba).members().size() == 2; }));
  ASSERT_TRUE(comes(*cleo, [&] { return !isPlayerInBrotherhood(cleo->engine()); }));
  ASSERT_FALSE(of(*alba).quit());
  ASSERT_TRUE(comes(*alba, [&] { return !isPlayerInBrotherhood(alba->engine()); }));
  // Alba is out and her game no longer has the record, so the server is asked: Bo, the last one
  // left, must have become president.
  EXPECT_EQ(server.with([&](Realm& realm) {
    return realm.store.read("brotherhoods/*/brotherhood", "gatekeepers")["members"][bo]["president"]
        .GetNumber();
  }),
            1);
}

TEST_F(BrotherhoodTest, ADonationBringsCoinsOnceAndBoostsArePaidFromIt) {
  auto cleo = open(0, logsIn("Cleo"));
  Goods& goods = cleo->engine().goods;
  ASSERT_FALSE(of(*cleo).create({.name = "Weavers", .icon = "bro4"}));
  ASSERT_TRUE(comes(*cleo, [&] { return isPlayerInBrotherhood(cleo->engine()); }));
  EXPECT_EQ(goods.held(good::material), 0);

  // The answers are lost for three seconds. The donation must still bring its coins afterwards,
  // and must not be booked twice.
  server.with([](Realm& realm) { realm.switches.lose = true; });
  ASSERT_FALSE(of(*cleo).donate({{&good::money, "", 20'000}, {&good::timeSand, "", 1'500}}));
  cleo->hand.advance(3);
  server.with([](Realm& realm) { realm.switches.lose = false; });
  ASSERT_TRUE(comes(*cleo, [&] { return goods.held(good::broCoin) > 0; }));
  // The gold brings 20 coins, at 2 for each 2,000, and the time sand the other 7.5.
  EXPECT_EQ(goods.held(good::broCoin), 28);  // 27.5, to the even number
  EXPECT_EQ(of(*cleo).record()["money"], 20'000);
  EXPECT_FLOAT_EQ(of(*cleo).levelProgress(), 0.28f);

  ASSERT_FALSE(of(*cleo).upgradeBuff("1"));
  ASSERT_TRUE(comes(*cleo, [&] { return of(*cleo).buffs()[0].level() == 1; }));
  // The boost cost 12,500 of the 20,000 gold; what is left doesn't pay for the next level.
  EXPECT_EQ(of(*cleo).record()["money"], 7'500);
  EXPECT_TRUE(of(*cleo).upgradeBuff("1")) << "the treasury is empty";
}

TEST_F(BrotherhoodTest, WhereNobodyPlaysApplicantsAreAccepted) {
  auto cleo = open(0, logsIn("Cleo"));
  ASSERT_FALSE(of(*cleo).apply("lanterns"));
  ASSERT_TRUE(comes(*cleo, [&] { return of(*cleo).hasApplied("lanterns"); }));
  cleo->hand.advance(3);
  EXPECT_FALSE(isPlayerInBrotherhood(cleo->engine()));
  // Three seconds were not enough to be let in. Moving the server's clock by a minute is, though
  // nobody there has pressed anything.
  server.type("time +1m");
  ASSERT_TRUE(comes(*cleo, [&] { return of(*cleo).members().size() == 3; }));
  EXPECT_EQ(of(*cleo).record()["brotherhoodName"], "Lanterns");
}

TEST_F(BrotherhoodTest, ALostAnswerPromotesOnce) {
  auto alba = open(0, logsIn("Alba"));
  ASSERT_TRUE(comes(*alba, [&] { return of(*alba).members().size() == 2; }));
  const std::string bo = of(*alba).members()[1].key();
  lose(true);
  ASSERT_FALSE(of(*alba).promote(bo));
  // Long enough for the request to be sent again while its answers are lost.
  alba->hand.advance(12);
  lose(false);
  ASSERT_TRUE(comes(*alba, [&] { return isOfficer(alba->engine(), bo); }));
  alba->hand.advance(3);
  // Promoting an officer hands over the presidency, so a promotion that counted twice would have
  // cost Alba her rank.
  EXPECT_TRUE(isPresident(alba->engine()));
}

TEST_F(BrotherhoodTest, WhoIsKilledHasHisGoodsOrWhatTheyWereFor) {
  constexpr Value kPrice = 10'000, kGift = 2'000, kCoins = 2;
  auto cleo = open(0, logsIn("Cleo"));
  // A function rather than a reference, because cleo is replaced by a new game after every kill.
  auto goods = [&]() -> Goods& { return cleo->engine().goods; };
  const Value material = goods().held(good::material), gold = goods().held(good::money);
  ASSERT_GE(material, kPrice);
  for (double moment : {0.0, 0.04, 0.3}) {
    // The first founding that succeeds ends the loop, since she can't found another while she is a
    // member.
    if (isPlayerInBrotherhood(cleo->engine())) break;
    ASSERT_FALSE(of(*cleo).create({.name = "Weavers", .icon = "bro4"}));
    cleo->hand.advance(moment);
    kill(cleo);
    cleo = wake(0);
    ASSERT_TRUE(comes(*cleo, [&] { return !cleo->engine().parcels.isUnderway(service::brotherhoodCreate); }));
    const bool isFounder = isPresident(cleo->engine());
    // Either she leads the brotherhood and has paid 10,000, or she has neither founded nor paid.
    EXPECT_EQ(goods().held(good::material), isFounder ? material - kPrice : material) << moment;
  }
  // The donations below need a brotherhood, so it is founded now if all three attempts were cut
  // off.
  if (!isPlayerInBrotherhood(cleo->engine())) {
    ASSERT_FALSE(of(*cleo).create({.name = "Weavers", .icon = "bro4"}));
    ASSERT_TRUE(comes(*cleo, [&] { return isPlayerInBrotherhood(cleo->engine()); }));
  }

  // Counts coins at the gold they cost. A gift of 2,000 brings 2 coins, and 2 * 2,000 / 2 gives
  // the 2,000 back, so the sum stays the same whether or not a donation went through.
  auto worth = [&] { return goods().held(good::money) + goods().held(good::broCoin) * kGift / kCoins; };
  auto arrives = [&] {
    return comes(*cleo, [&] { return !cleo->engine().parcels.isUnderway(service::donateToBrotherhood); });
  };
  for (double moment : {0.0, 0.04, 0.3, 2.0}) {
    // Only the two later moments lose the answers; at the early ones the kill itself is the
    // interruption.
    lose(moment > 0.2);
    ASSERT_FALSE(of(*cleo).donate({{&good::money, "", kGift}}));
    cleo->hand.advance(moment);
    kill(cleo);
    lose(false);
    cleo = wake(0);
    ASSERT_TRUE(arrives());
    EXPECT_EQ(worth(), gold) << moment;
  }
  cleo->hand.advance(3);
  const Value coins = goods().held(good::broCoin);
  // At least one of the four donations must have arrived, or the sums above would prove little.
  EXPECT_GT(coins, 0);

  // The next donation reaches the server, its answer never arrives, and the device is gone for good.
  lose(true);
  ASSERT_FALSE(of(*cleo).donate({{&good::money, "", kGift}}));
  cleo->hand.advance(4);
  kill(cleo);
  lose(false);
  // A different folder, so gold, coins and the open donation can come only from the server.
  cleo = open(1, logsIn("Cleo"));
  ASSERT_TRUE(arrives());
  EXPECT_EQ(worth(), gold);
  EXPECT_EQ(goods().held(good::broCoin), coins + kCoins);
  // The treasury must hold exactly what she has given in all: after three gifts, 6,000.
  ASSERT_TRUE(comes(*cleo, [&] { return of(*cleo).record()["money"] == gold - goods().held(good::money); }));
}

}  // namespace
