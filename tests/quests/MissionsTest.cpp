// What earns points in a mission, and what they pay.
#include "core/Goods.h"
#include "core/Messages.h"
#include "quests/QuestRules.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

// run() writes a mission's record as the server would send it and lets one frame() take it up. By
// default the run ends at the present moment, which still counts as part of it.
struct MissionGame : RulesGame {
  MissionGame() : RulesGame(serverPlayer("grown").Print()) {}

  Missions& missions = i.quests.missions;
  void run(const MissionKind& kind, Value funcNum, Value end = now) {
    putAt(i.d.db, "councils.current.policies." + kind.key(),
          BSONObject{{"status", 1}, {"funcNum", funcNum}, {"funcStart", 0}, {"funcEnd", end}});
    missions.frame();
  }
  Value points(const MissionKind& kind = kSoloMission) { return missions.getMissionPoints(kind); }
};

TEST(Missions, DeedsBringPointsWhileOneRuns) {
  MissionGame game;
  // Done before any mission runs, so it must not be credited later.
  game.i.deeds.did(deed::campaignBattle);
  EXPECT_EQ(game.points(), 0);
  game.run(kSoloMission, 1);
  game.run(kNationMission, 3);
  struct Case {
    Deed deed;
    Value amount;
    const char* of;
    Value points;
  };
  // Points go by amount: two campaign battles bring 10, thus 5 each, and gold brings 1 apiece.
  // Donations give whole points only, so 999 bring none. The column adds up to 10 + 10 + 10 + 5 +
  // 1 + 1 = 37.
  const Case cases[] = {
      {deed::matchBattle, 1, "", 10},
      {deed::matchRequest, 1, "", 0},
      {deed::campaignBattle, 2, "", 10},
      {deed::arenaBattle, 1, "", 0},
      {deed::betGold, 10, "", 10},
      {deed::betGem, 1, "", 5},
      {deed::donate, 19'000, "money", 1},
      {deed::donate, 19'000, "material", 1},
      {deed::donate, 999, "civilizationRes", 0},
  };
  Value sum = 0;
  for (const Case& one : cases) {
    SCOPED_TRACE(one.deed.name);
    game.i.deeds.did(one.deed, one.amount, one.of);
    // Compares the running total, so a deed that pays wrongly is named by its own row.
    EXPECT_EQ(game.points(), sum += one.points);
  }
  EXPECT_EQ(game.points(kNationMission), sum);
  EXPECT_EQ(game.points(kBroMission), 0);
  // Empties the earlier toasts, so that what remains is the single one that the next frame makes
  // of all 37 points.
  game.toasts();
  game.missions.frame();
  EXPECT_EQ(game.toasts(), "Contest: +" + std::to_string(sum) + " points\n");

  game.i.d.serverTime += 1;
  game.i.deeds.did(deed::campaignBattle);
  EXPECT_EQ(game.points(), sum) << "its last moment is over";
}

TEST(Missions, PhasesPayByTheRunAndOnce) {
  MissionGame game;
  auto setPhase = [&](int n, Value needed, Value type, Value number) {
    putAt(game.i.d.db, "gameSettings.missionControl.policy4.s" + std::to_string(n),
          BSONObject{{"neededPoints", needed}, {"rewardType", type}, {"rewardNumber", number}});
  };
  // Type 1 pays gems and type 3 money, as the amounts below show.
  setPhase(1, 100, 1, 5);
  setPhase(2, 300, 3, 3);
  setPhase(3, 500, 4, 1);  // an unknown reward: nothing, and it counts as paid
  game.run(kSoloMission, 2);
  auto have = [&](Value points) { putAt(game.i.d.db, "missions.policy4.curPoints", points); };
  // Progress goes by phases, and evenly between two of them: 200 lies halfway from 100 to 300, so
  // 0.333 + 0.333 / 2 = 0.4995. Beyond the last phase it stays at 1.
  for (auto [points, process] : {std::pair(0, 0.0),
                                 {100, 0.333},
                                 {200, 0.4995},
                                 {300, 0.666},
                                 {400, 0.8335},
                                 {500, 1.0},
                                 {9999, 1.0}}) {
    have(points);
    EXPECT_NEAR(game.missions.getMissionProcess(kSoloMission), process, 1e-6) << points;
  }
  have(99);
  EXPECT_FALSE(game.missions.isMissionClaimable(kSoloMission));
  // Reaches the first two phases but not the third.
  have(300);
  game.i.d.serverTime += 1;  // it is over
  Value gem = game.i.goods.held(good::gem), money = game.i.goods.held(good::money);
  // The second run pays by a factor of 1.5: 5 gems become 7.5 and 3 money 4.5. Halves go to the
  // even neighbour, hence 8 and 4. Claiming again adds nothing.
  for (int again = 0; again < 2; ++again) game.missions.claimMissionRewards(kSoloMission);
  EXPECT_EQ(game.i.goods.held(good::gem), gem + 8) << "7.5 is rounded to even";
  EXPECT_EQ(game.i.goods.held(good::money), money + 4) << "so is 4.5";
  have(500);
  game.missions.claimMissionRewards(kSoloMission);
  EXPECT_FALSE(game.missions.isMissionClaimable(kSoloMission));

  // Another funcNum means another run: points and claims are reset.
  game.run(kSoloMission, 3);
  EXPECT_EQ(game.points(), 0);
  EXPECT_FALSE(game.missions.phases(kSoloMission)[0].isClaimed);
  // A missing record isn't taken for a new run, or a gap in the server's data would cost the
  // player his points.
  game.i.d.db["councils"] = DataTree::obj();
  putAt(game.i.d.db, "missions.policy4.curPoints", 7);
  game.missions.frame();
  EXPECT_EQ(game.points(), 7) << "without the council's record nothing begins anew";
}

TEST(Missions, EachResultOfTheNationsBringsOneMessage) {
  MissionGame game;
  game.i.d.db["playerInfo"]["nation"] = "FR";
  game.run(kNationMission, 2);
  // Replaces the whole record with the given result and lets three frames pass, so a message
  // written once per frame would show up in the count. The count covers everything in the box, not
  // just what is new.
  auto result = [&](const char* text) {
    game.i.d.serverTime += 1;
    putAt(game.i.d.db, "councils.current.policies.nationMission", BSONObject(text));
    for (int frame = 0; frame < 3; ++frame) game.missions.frame();
    return game.at("interact.messages").Count();
  };
  // The player's nation is in no place here, so there is nothing to tell.
  EXPECT_EQ(result(R"({"1":"","2":"JP","JPToken":"a"})"), 0);
  // The nation holds two places, yet they share a token and bring one message.
  EXPECT_EQ(result(R"({"1":"JP","2":"FR","3":"FR","FRToken":"b"})"), 1);
  EXPECT_EQ(game.at("interact.messages")[0]["rewards"].Print(), R"({"gem":45})");
  EXPECT_EQ(result(R"({"1":"FR","FRToken":"c"})"), 2);
  EXPECT_EQ(game.at("interact.messages")[1]["rewards"].Print(), R"({"gem":75})");
  // The same place under a new token is a new result, even though funcNum has changed as well.
  EXPECT_EQ(result(R"({"1":"FR","FRToken":"d","funcNum":1})"), 3);
  EXPECT_EQ(game.at("interact.messages")[2]["rewards"].Print(), R"({"gem":50})") << "the next run is on";

  // A device without these letters writes the last one again, until it is collected.
  auto without = [&] {
    // Only the messages are deleted; the result in the council's record stays, and the next
    // frame() works from it.
    game.i.d.db["interact"]["messages"].Clear();
    game.missions.frame();
    return game.at("interact.messages").Count();
  };
  EXPECT_EQ(without(), 1);
  // The message goes by the token of its result, and once it is claimed it isn't written again.
  EXPECT_TRUE(claimMessage(game.i, "d"));
  EXPECT_EQ(without(), 0);

  // The server's owner has restored a copy from before these results.
  EXPECT_EQ(result(R"({"1":"FR","FRToken":"e"})"), 1);
  EXPECT_TRUE(claimMessage(game.i, "e"));
  game.i.d.db["interact"]["messages"].Clear();
  game.toasts();
  // This token was claimed before "e", so remembering only the latest claim wouldn't be enough.
  EXPECT_EQ(result(R"({"1":"FR","FRToken":"d"})"), 0);
  // With these keys gone the claimed result still stays away, so they can't be the only record of
  // what was collected.
  game.i.d.db["playerInfo"]["syncKeys"].Clear();  // as after two days
  EXPECT_EQ(without(), 0);
  EXPECT_EQ(game.toasts(), "");
}

}  // namespace
