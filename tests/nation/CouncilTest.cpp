// The brotherhoods that do best in the war govern their nation.
#include "core/BuffManager.h"
#include "nation/NationRules.h"
#include "server/Brotherhoods.h"
#include "server/Call.h"
#include "server/Examples.h"
#include "tests/shared/PlayedGame.h"
#include "ui/AmountPicker.h"

// Plays a nation's council through real game clients against a test server. The fixture founds a
// brotherhood with war points and a treasury, and console commands then move the clock, so that a
// term begins, runs and passes into history. The first test follows one term through respect,
// policies, gifts and missions. The others cut off answers or end the game around payRespect() and
// check that the payment and its gems still agree. What survives between two games lies in the
// device folder and in the realm.
class CtlCouncilUI;

namespace {

const std::string kBakers = "bakers";

struct Player : PlayerByHand {
  using PlayerByHand::PlayerByHand;
  FieldView councils() { return engine().d.db["councils"]; }
  // Whatever is open is closed first, so that the button of the main screen can be pressed from
  // anywhere.
  void openCouncil(std::string_view tab) {
    close();
    press("BtnCouncil");
    press(tab);
  }
};

// "grown" is president of a brotherhood that has some points and a treasury.
struct CouncilTest : testing::Test {
  TestServer server;
  TestFolder device, other;

  // The brotherhood has to be founded before anyone can join it or its treasury be filled.
  CouncilTest() {
    server.with([](Realm& realm) {
      settleExample(realm, "grown");
      brotherhoods::found(realm, {.name = "Bakers", .icon = "bro1", .nation = "FR", .desc = ""}, kBakers);
      brotherhoods::join(realm, kBakers, realm.players.find("grown"));
      brotherhoods::change(realm, kBakers)["civilizationRes"] = 1000;
      // The war keeps its own entry for a brotherhood, made of its name data and a score. These
      // 300 points are what bring the Bakers into the council.
      BSONObject inWar = brotherhoods::nameOf(realm, kBakers);
      inWar["score"] = 300;
      realm.store.change("worldWar")["brotherhoods"] = BSONObject{{kBakers, inWar}};
      realm.store.save();
    });
  }
};

TEST_F(CouncilTest, TheBestGovern) {
  Player grown(server, device, grownLogsIn);
  grown.engine().shell.open<CtlCouncilUI>();  // as a quest does
  EXPECT_TRUE(grown.hand.waitFor("CtlCouncilUI/Bakers")) << grown.hand.screen();
  EXPECT_TRUE(grown.hand.sees(grown.text("SCElectionHint")));
  // Until now there were only candidates and the hint about the election. A day later the council
  // is in office.
  server.type("time +1d");
  ASSERT_TRUE(grown.hand.waitFor("CtlCouncilUI/Guard of Paris")) << grown.hand.screen();
  EXPECT_EQ(grown.councils()["current"]["brotherhoods"].Count(), 2);

  // Respect costs a hundredth of what he can store, and opens the first policy.
  Value money = grown.at("playerInfo.money.curPoints"), gems = grown.at("playerInfo.gem");
  grown.press("SCSalute");
  grown.press("CtlCouncilPayRespect/SCSalute");
  ASSERT_TRUE(grown.hand.waitUntil([&] { return grown.at("councils.current.respect") == 1; }));
  // A hundredth being about 1160, he can store some 116,000.
  EXPECT_NEAR(static_cast<double>(money - grown.at("playerInfo.money.curPoints")), 1160, 30);
  // The gems are drawn from a range, so the test accepts 5 to 7.
  EXPECT_GE(grown.at("playerInfo.gem"), gems + 5);
  EXPECT_LE(grown.at("playerInfo.gem"), gems + 7);
  // payRespect() returns the reason for a refusal, so true means refused and false means done.
  EXPECT_TRUE(grown.engine().nation.council.payRespect()) << "not yet again";
  for (const char* task : {"tasks.task950.done", "tasks.task951.done"}) EXPECT_EQ(grown.at(task), 1) << task;
  EXPECT_EQ(grown.at("playerInfo.dailyTask.task13.current"), 1);
  // Respect only opens the policy. Its effect begins when someone activates it.
  EXPECT_EQ(grown.engine().bm.getWorldWarBuff(), 0);
  grown.openCouncil("Policy");
  grown.press("BtnActivate");
  ASSERT_TRUE(grown.hand.waitUntil([&] { return grown.engine().bm.getWorldWarBuff() > 0; }));
  // This buff is a share that is added and starts at 0, while the one for training below is a
  // factor that starts at 1: 0.9 means a tenth less.
  EXPECT_FLOAT_EQ(grown.engine().bm.getWorldWarBuff(), 0.02f);

  // The second one needs points from the treasury, and helps everybody in France.
  Player alba(server, other, logsIn("Alba"));
  EXPECT_EQ(alba.engine().bm.getTSTrainBuff(), 1);
  alba.openCouncil("Policy");
  EXPECT_TRUE(alba.engine().nation.council.donate(100));
  grown.openCouncil("SupremeCouncil");
  grown.press("SCDonate");
  grown.hand.find<AmountPicker>().setAmount(400);
  // The picker gets a moment to take over the amount before the button is pressed.
  grown.hand.advance(0.2);
  grown.press("CtlCouncilDonateCiv/SCDonate");
  ASSERT_TRUE(grown.hand.waitUntil([&] { return grown.at("councils.current.civPoints") == 400; }));
  // 1000 in the treasury less the 400 given.
  EXPECT_EQ(grown.at("brotherhood.civilizationRes"), 600);
  EXPECT_FALSE(grown.engine().nation.council.activatePolicy(2));
  // The policy is activated in one game and has to reach the other through the server, so each is
  // waited for.
  for (Player* player : {&grown, &alba}) {
    ASSERT_TRUE(player->hand.waitUntil([&] { return player->engine().bm.getTSTrainBuff() < 1; }));
    EXPECT_FLOAT_EQ(player->engine().bm.getTSTrainBuff(), 0.9f);
  }
  // The first policy has not helped her: unlike the second, it isn't for the whole nation.
  EXPECT_EQ(alba.engine().bm.getWorldWarBuff(), 0);

  server.type("mission 4");
  ASSERT_TRUE(
      grown.hand.waitUntil([&] { return grown.at("councils.current.policies.policy4.funcNum") == 1; }));
  grown.openCouncil("Policy");
  grown.press("CtlCouncilProclamationItem/Mission");
  EXPECT_TRUE(grown.hand.waitFor("CtlMissionItem")) << grown.hand.screen();

  // A week later the term is over: it moves into the history, and the new one starts without
  // respect.
  server.type("time +7d");
  ASSERT_TRUE(grown.hand.waitUntil([&] { return grown.councils()["history"].Count() == 1; }));
  grown.openCouncil("HallOfFame");
  EXPECT_TRUE(grown.hand.waitFor("CtlCouncilRankItem/Bakers")) << grown.hand.screen();
  EXPECT_TRUE(grown.hand.sees("#1 " + grown.text("SupremeCouncil")));
  EXPECT_EQ(grown.at("councils.current.respect"), 0);
  EXPECT_EQ(grown.councils()["current"]["brotherhoods"][0]["ubid"], "guardFR");
}

// Killed or without an answer, he has paid once and has his gems, or nothing has happened.
TEST_F(CouncilTest, RespectIsPaidOnce) {
  // The first game logs in by hand. Those after it are plain games that find the login in the same
  // folder.
  std::unique_ptr<PlayedGame> game = std::make_unique<Player>(server, device, grownLogsIn);
  // The game ends at once, shortly after sending, or when an answer is long overdue.
  for (double moment : {0.0, 0.1, 3.0}) {
    SCOPED_TRACE(moment);
    server.with([](Realm& realm) { realm.switches.lose = true; });
    // Copied as a number, because the database it comes from goes away with the game.
    Value gems = game->player()["gem"].GetNumber();
    ASSERT_FALSE(game->engine().nation.council.payRespect());
    game->hand.advance(moment);
    game.reset();
    // Answers have to pass again before the next game starts, or it couldn't reach the main
    // screen.
    server.with([](Realm& realm) { realm.switches.lose = false; });
    game = std::make_unique<PlayedGame>(server, device.path);
    ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
    game->hand.advance(3);
    bool hasPaid = game->player()["councilTributeUntil"] > 0;
    // Gems, the pause and the council's respect must tell the same story: all three have changed
    // or none has.
    EXPECT_EQ(game->player()["gem"] > gems, hasPaid);
    EXPECT_EQ(game->engine().d.db["councils"]["current"]["respect"], hasPaid ? 1 : 0);
    // Once he has paid, another try would be refused, so the rounds end here.
    if (hasPaid) return;
  }
  FAIL() << "nothing has reached the server";
}

TEST_F(CouncilTest, ASaluteWhoseAnswerComesLateClosesNothingAnew) {
  auto game = std::make_unique<Player>(server, device, grownLogsIn);
  const Value gems = game->at("playerInfo.gem");
  server.with([](Realm& realm) { realm.switches.lose = true; });
  ASSERT_FALSE(game->engine().nation.council.payRespect());
  game->hand.advance(3);
  game.reset();
  server.with([](Realm& realm) { realm.switches.lose = false; });
  // Two days are longer than the pause after a salute. The late answer still brings the gems, but
  // the pause must count from the payment and not from the moment the answer is read.
  server.type("time +2d");
  Player again(server, device);
  ASSERT_TRUE(again.hand.waitUntil([&] { return again.at("playerInfo.gem") > gems; }));
  EXPECT_FALSE(again.engine().nation.council.whyNotPayRespect());
}

TEST_F(CouncilTest, WhoNeverSeesTheAnswerHasItsGemsOnAnotherDevice) {
  auto game = std::make_unique<Player>(server, device, grownLogsIn);
  Value gems = game->at("playerInfo.gem");
  server.with([](Realm& realm) {
    auto& pay = realm.services[service::payRespectToCouncil.name];
    // The handler is copied into the new one before it is replaced; otherwise it would call
    // itself. Answers are cut off before the work is done, so the server has surely booked the
    // payment and the player surely hasn't heard of it.
    pay = [work = pay](Call& call) {
      call.realm.switches.lose = true;
      return work(call);
    };
  });
  ASSERT_FALSE(game->engine().nation.council.payRespect());
  // The switch doubles as a sign that the request has reached the handler.
  ASSERT_TRUE(
      game->hand.waitUntil([&] { return server.with([](Realm& realm) { return realm.switches.lose; }); }));
  game.reset();
  server.with([](Realm& realm) { realm.switches.lose = false; });
  // This device knows nothing of the payment, so the gems can only come from the server. Paid out
  // twice they would be at least 10, beyond the limit of 7.
  Player again(server, other, grownLogsIn);
  again.hand.advance(3);
  EXPECT_GE(again.at("playerInfo.gem"), gems + 5);
  EXPECT_LE(again.at("playerInfo.gem"), gems + 7);
  EXPECT_EQ(again.at("councils.current.respect"), 1);
  EXPECT_TRUE(again.engine().nation.council.whyNotPayRespect());
}

}  // namespace
