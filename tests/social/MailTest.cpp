// Letters with rewards on several devices, and the chest of honour.
#include "core/Cities.h"
#include "core/Messages.h"
#include "core/Sync.h"
#include "tests/shared/PlayedGame.h"

namespace {

struct Mail : TwoDevices {
  FieldView letters() { return game->engine().d.db["interact"]["messages"]; }
  bool has(std::string_view type) {
    return std::ranges::any_of(letters(), [&](FieldView one) { return one["msgType"] == type; });
  }
};

TEST_F(Mail, ARewardIsCollectedOnceOnAllDevices) {
  enter(device);
  server.type("send grown spoils.json");
  server.type("send grown news.json");
  ASSERT_TRUE(game->hand.waitUntil([&] { return game->engine().badges.newMsgReceieved; }));
  Value gems = game->player()["gem"].GetNumber();
  game->press("BtnMsg");
  ASSERT_TRUE(game->hand.waitUntil([&] { return game->engine().cities.loaded(); }));
  EXPECT_TRUE(game->hand.waitFor("You fought bravely for Paris. This is your reward.", 5))
      << game->hand.screen();
  // The newest is on top: the news bring nothing, so the first button belongs to Paris.
  game->press("BtnClaim");
  EXPECT_TRUE(reads("You received Gems +5"));
  EXPECT_EQ(game->player()["gem"], gems + 5);
  EXPECT_FALSE(game->engine().badges.newMsgReceieved);
  for (FieldView letter : letters())
    if (letter["msgType"] == "BroJoined") {
      // The deletion changes the list that the loop walks through, so the loop has to end right
      // after it.
      deleteMessageByUMID(game->engine(), letter["umid"].text());
      break;
    }
  game->hand.advance(5);  // the server hears of it

  enter(other);
  game->hand.advance(5);
  // The second device must see both acts of the first: the collected letter and the deleted one
  // are gone, and the 5 gems were added once.
  EXPECT_FALSE(has("CityRankRewards"));
  EXPECT_FALSE(has("BroJoined"));
  EXPECT_TRUE(has("SoloMission")) << "nobody has collected that one";
  EXPECT_EQ(game->player()["gem"], gems + 5);
}

TEST_F(Mail, AFullStoreIsToldBeforeALetterIsCollected) {
  enter(device, annRegisters);
  server.type("send Ann spoils.json");
  ASSERT_TRUE(game->hand.waitUntil([&] { return has("CityRankRewards"); }));
  const Value most = at("playerInfo.money.maxPoints"), gems = at("playerInfo.gem");
  // Leaves room for 250 of the 500 gold. "No" must collect nothing, which the unchanged gems show.
  i().d.db["playerInfo"]["money"]["curPoints"] = most - 250;
  const std::string question = "Your store takes only 250 of 500 gold. Collect anyway?";
  press("BtnMsg");
  press("BtnClaim");
  EXPECT_TRUE(reads(question));
  press("No");
  EXPECT_EQ(at("playerInfo.gem"), gems);
  press("BtnClaim");
  EXPECT_TRUE(reads(question));
  // The question is still open and has to follow the store: the room sinks from 250 to 30, so
  // "Sure" brings 30 gold, 500 - 30 = 470 are lost, and the store ends exactly full.
  i().d.db["playerInfo"]["money"]["curPoints"] = most - 30;  // it goes on filling
  EXPECT_TRUE(reads("Your store takes only 30 of 500 gold. Collect anyway?"));
  press("Sure");
  EXPECT_TRUE(reads("You received Gold +30"));
  EXPECT_TRUE(reads("Your store had no room for 470 gold"));
  EXPECT_EQ(at("playerInfo.money.curPoints"), most);
  EXPECT_EQ(at("playerInfo.gem"), gems + 5);
}

TEST_F(Mail, ALetterWaitsForTwoDaysFromWhenHeFirstGetsIt) {
  EXPECT_EQ(server.type("send Bo spoils.json"), "Bo gets it with the next heartbeat");
  // The letter is already three days old at his first log-in and must still be there. The two days
  // count from then: the second device finds it on day 4, and one second after day 5 it is gone,
  // so the second device does not start them anew.
  server.type("time +3d");
  for (const TestFolder* folder : {&device, &other}) {
    enter(*folder, logsIn("Bo"));
    game->hand.advance(5);
    EXPECT_TRUE(has("CityRankRewards"));
    EXPECT_TRUE(i().badges.newMsgReceieved) << "it is still to be collected";
    server.type("time +1d");
  }
  server.type("time +1s");
  enter(TestFolder(), logsIn("Bo"));
  game->hand.advance(5);
  EXPECT_FALSE(has("CityRankRewards"));
}

TEST_F(Mail, ALetterIsHandedOverAnewUntilItHasCome) {
  enter(device, logsIn("Bo"));
  game->settle();  // the next that he asks is a heartbeat
  // The server now does its work, but its answers are lost: the stored letter gets its time of
  // arrival while the game has no letter.
  server.with([](Realm& realm) { realm.switches.lose = true; });
  server.type("send Bo spoils.json");
  ASSERT_TRUE(hand().waitUntil([&] {
    return server.with([](Realm& realm) {
      FieldView letters = realm.store.read(record::account, realm.players.find("Bo"))["messages"];
      return std::ranges::any_of(letters, [](FieldView letter) { return letter["arrived"] > 0; });
    });
  }));
  EXPECT_FALSE(has("CityRankRewards"));
  // The old game has to end before answers come through again, or it could still fetch the letter.
  game.reset();
  server.with([](Realm& realm) { realm.switches.lose = false; });
  // Three days are more than the two that a letter lasts after its arrival; it must come all the
  // same, since the game has not received it.
  server.type("time +3d");
  open(device);
  ASSERT_TRUE(game->reachesMain());
  hand().advance(3);
  ASSERT_TRUE(has("CityRankRewards"));
  const Value gems = at("playerInfo.gem");
  press("BtnMsg");
  press("BtnClaim");
  EXPECT_EQ(at("playerInfo.gem"), gems + 5);
}

TEST_F(Mail, TheChestOfHonorPaysForThePlaceAndIsClosedForADay) {
  enter(device);
  game->press("BtnRank");
  ASSERT_TRUE(game->hand.waitFor("CtlRankUI/Cleo")) << game->hand.screen();
  EXPECT_TRUE(game->hand.sees("CtlRankUI/Honor rank: 1"));
  Value gems = game->player()["gem"].GetNumber();
  game->hand.press("BtnHonorChest");
  game->hand.advance(0.5);
  EXPECT_EQ(game->player()["gem"], gems + 16);
  EXPECT_TRUE(game->hand.seek("CtlRewardUI"));
  game->press("Sure");
  game->hand.advance(3);

  open(device);
  ASSERT_TRUE(game->reachesMain());
  game->press("BtnRank");
  game->hand.advance(0.5);
  // A day has 86,400,000 ms; the bound lies 400 seconds lower to leave room for the time since the
  // chest was opened. The value is read in a newly opened game, so it has outlived the first one.
  EXPECT_GT(game->player()["honorNextReward"], game->engine().d.serverTime + 86'000'000);
  game->press("Brotherhood");
  EXPECT_FALSE(game->hand.sees("BtnHonorChest")) << "it pays for the honour of players";
  EXPECT_TRUE(game->hand.waitFor("CtlRankUI/1,000")) << game->hand.screen();
}

}  // namespace
