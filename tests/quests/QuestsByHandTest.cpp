// A player is led, rewarded and ranked, in the real game against the server.
#include "city/City.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "guide/GuideRules.h"
#include "king/KingRules.h"
#include "quests/CtlDailyTaskUI.h"
#include "quests/CtlMissionUI.h"
#include "tests/shared/PlayedGame.h"
#include "ui/CtlRewardUI.h"
#include "ui/KEBParticleSpark.h"

// Plays quests, daily tasks, missions and the special chest on a device against a test server, and
// compares what the screen says with the player's data and, in places, with the server's own
// store. A test enters or opens a game, gives the player deeds or presses its way through the
// windows, and lets time pass with advance() so that checks and messages can come. Opening or
// entering again replaces the game while the server lives on, so settle() comes first where the
// next game is to find all that was done.
class CtlBattleEntranceUI;
// Both windows are only named as template arguments of UIEngine::open, so a declaration is enough
// here.
class CtlInventoryUI;

namespace {

struct QuestsByHand : TwoDevices {
  // The chest is found by its type: the first direct child of the task's row that is a Button gets
  // the press. If there is none, nothing is pressed and the test fails only at its next
  // expectation.
  void pressChest(std::string_view taskID) {
    for (Node* child : hand().find<CtlDailyTaskItem>(taskID).children())
      if (auto* chest = dynamic_cast<Button*>(child)) return hand().press(*chest);
  }
  // Messages, the seconds and the guide: none of them lies over another.
  void expectAllToBeReadable() {
    std::vector<std::pair<std::string, Box>> all;
    // A std::function and not auto, because the lambda calls itself for the children.
    std::function<void(Node&)> look = [&](Node& node) {
      // A hidden node ends its branch, so children that are shown under a hidden parent are not
      // collected.
      if (!node.shown()) return;
      std::string name = className(node);
      auto* text = dynamic_cast<Text*>(&node);
      // Hints and fast toast lines are known by their class. Other text counts if it lies directly
      // in a ToastMsg or is larger than 50, as big numbers are. The parent is asked for only once
      // the node is known to be a Text.
      bool isSaid = name == "Hint" || name == "ToastMsgFast::Line" ||
                    (text && (className(*node.parent()) == "ToastMsg" || text->style().size > 50));
      if (isSaid) all.emplace_back(name + ' ' + node.caption(), node.rect());
      for (Node* child : node.children()) look(*child);
    };
    look(hand().find<UIEngine>());
    // Starting b after a compares each pair once and no box with itself. The boxes are shrunk by 1
    // first, so two that merely share an edge are not taken for overlapping.
    for (size_t a = 0; a < all.size(); ++a)
      for (size_t b = a + 1; b < all.size(); ++b)
        EXPECT_TRUE(all[a].second.grown(-1).common(all[b].second.grown(-1)).empty())
            << all[a].first << " and " << all[b].first;
  }
};

TEST_F(QuestsByHand, ANewPlayerIsLedFromStepToStepAndPaid) {
  open(device);
  ASSERT_TRUE(game->tryAsGuest());
  hand().advance(1);
  EXPECT_FALSE(hand().sees("Menu/!"));
  press("GuideLine/Build a camp");
  EXPECT_TRUE(hand().sees("PointingHand")) << hand().screen();
  // The camp is made directly in the city and not by hand; what matters here is that the quest
  // notices it and the guide moves on.
  ASSERT_TRUE(i().city.create(kind::camp, {0, 160}));
  hand().advance(1.5);
  EXPECT_TRUE(hand().sees("GuideLine/Train soldiers")) << hand().screen();
  EXPECT_TRUE(hand().sees("Menu/!"));
  press("Missions");
  // Read before collecting, as the sums below are measured against these values.
  Value sand = at("playerInfo.timeSand.curPoints"), gem = at("playerInfo.gem"),
        exp = at("playerInfo.prestige");
  press("CtlQuestItem/Collect");
  EXPECT_TRUE(reads("You received Time sand +300"));
  EXPECT_EQ(gem, 500);
  EXPECT_EQ(at("playerInfo.gem"), 505);
  EXPECT_EQ(at("playerInfo.prestige"), exp + 20);
  // At least and not exactly, which leaves room for sand that comes in besides the reward.
  EXPECT_GE(at("playerInfo.timeSand.curPoints"), sand + 300);
  EXPECT_FALSE(hand().sees("CtlMissionUI/Build a camp")) << hand().screen();
  EXPECT_FALSE(hand().sees("Menu/!"));
}

TEST_F(QuestsByHand, WhoHasPlayedForLongCollectsAllAtOnceAndKeepsIt) {
  enter(device, grownLogsIn);
  hand().advance(10);
  EXPECT_TRUE(hand().sees("Missions/!"));
  hand().press("Missions");
  hand().advance(0.5);
  // These are pointers to quests held by the running game, so the list has to be fetched again
  // once another game has taken its place.
  auto quests = i().quests.tasks.getAvaiableQuests();
  auto isFinished = [&](const Quest* quest) { return i().quests.tasks.isQuestFinished(quest->key); };
  EXPECT_EQ(std::ranges::count_if(quests, isFinished), 18);
  Value sand = at("playerInfo.timeSand.curPoints"), gem = at("playerInfo.gem"),
        exp = at("playerInfo.prestige");
  press("BtnClaimAll");
  EXPECT_TRUE(hand().sees("AnimGemBubble/+9,800")) << hand().screen();
  EXPECT_EQ(at("playerInfo.gem"), gem + 50);
  EXPECT_EQ(at("playerInfo.prestige"), exp + 600);
  // Sand may change a little by itself while the window is used, hence the tolerance of 5, which
  // gems and experience don't get.
  EXPECT_NEAR(static_cast<double>(at("playerInfo.timeSand.curPoints")), static_cast<double>(sand + 9800), 5);
  EXPECT_TRUE(reads("You received Time sand +9,800")) << "in one line";
  EXPECT_FALSE(hand().sees(game->text("BtnClaimAll")));
  press("CtlQuestItem/Strategy");
  EXPECT_TRUE(hand().sees("CtlResearchUI")) << hand().screen();

  // The server must have the rewards and their marks before the same account enters from the other
  // folder.
  game->settle();
  enter(other, grownLogsIn);
  hand().advance(10);
  // isFinished asks i() at each call and so already means the new game; only the list itself is
  // stale.
  quests = i().quests.tasks.getAvaiableQuests();
  EXPECT_EQ(std::ranges::count_if(quests, isFinished), 0);
  // Still 50 more than at first: a second payment would have made it 100.
  EXPECT_EQ(at("playerInfo.gem"), gem + 50);
}

TEST_F(QuestsByHand, WhatAFullStoreCantTakeIsToldAndNotPromised) {
  enter(device, grownLogsIn);
  hand().advance(10);
  // A view into the data, not a number, so the last line of the test reads what the store holds by
  // then.
  FieldView sand = FieldView(i().d.db)["playerInfo"]["timeSand"];
  // Adding the whole capacity fills the store whatever was in it before, so none of the 9,800 can
  // fit.
  i().goods.incTimeSand(sand["maxPoints"].GetNumber());
  hand().press("Missions");
  press("BtnClaimAll");
  EXPECT_TRUE(reads("Your store had no room for 9,800 time sand"));
  EXPECT_EQ(hand().screen().find("Time sand +"), std::string::npos) << hand().screen();
  EXPECT_EQ(sand["curPoints"], sand["maxPoints"].GetNumber());
}

TEST_F(QuestsByHand, WhatCanBeCollectedIsFoundAtOnce) {
  enter(device, grownLogsIn);
  // The rewards of the quests are taken first, so that the guide has the daily reward to point at.
  i().quests.tasks.getAllRewards();
  ASSERT_TRUE(i().quests.daily.hasDailyRewards());
  hand().advance(1);
  EXPECT_TRUE(hand().sees("GuideLine/" + text("task13Name"))) << hand().screen();
  // This makes the chest of task14 ready, which gives the day's page its mark and puts that task
  // in the first row.
  i().deeds.did(deed::trainSpies, 15);
  press("Menu/BtnMission");
  EXPECT_TRUE(hand().sees("Today/!")) << hand().screen();
  press("CtlMissionUI/DailyTitle");
  EXPECT_EQ(hand().find<RowList<CtlDailyTaskItem>>().row(0).caption(), "task14");
  press("CtlDailyTaskUI::DailyReward/BtnClaim");
  EXPECT_TRUE(reads("You received: experience 50, time sand 1000, gems 5, VIP x1"));
  EXPECT_FALSE(hand().sees("CtlDailyTaskUI/" + text("task13Name"))) << hand().screen();
  hand().key(Key::escape);
  hand().key(Key::escape);
  hand().advance(1);
  // The chest of task14 has not been opened, so something is still ready, and yet the guide must
  // not name the daily reward again.
  EXPECT_TRUE(i().quests.daily.anyReady());
  EXPECT_FALSE(hand().sees("GuideLine/" + text("task13Name"))) << "a chest is no daily reward";
}

// From a report, a quest or a line of the guide.
TEST_F(QuestsByHand, LookingIsDoneHoweverHeGotThere) {
  open(device);
  ASSERT_TRUE(game->tryAsGuest());
  // The windows are opened through the engine and not by their buttons, so the deed has to be
  // counted by the opening itself.
  auto& u = hand().find<UIEngine>();
  u.open<CtlBattleEntranceUI>();
  u.open<CtlInventoryUI>();
  u.open<CtlMissionUI>();
  for (const char* task : {"task3", "task5", "task12"})
    EXPECT_EQ(at("tasks." + std::string(task) + ".done"), 1) << task;
}

TEST_F(QuestsByHand, AChestOfTheDayStaysOpenedUntilTheNextDay) {
  enter(device, grownLogsIn);
  i().deeds.did(deed::trainSpies, 15);
  hand().press("Missions");
  press("CtlMissionUI/DailyTitle");
  // The count goes on past the goal of 5 and is kept as it is, as the 15 after both logins shows.
  EXPECT_TRUE(hand().sees("15/5")) << hand().screen();
  EXPECT_TRUE(hand().sees("VIP Lv. 2"));
  pressChest("task14");
  EXPECT_TRUE(hand().waitFor("CtlRewardUI")) << hand().screen();
  EXPECT_EQ(hand().find<RowList<GoodTile>>().count(), 10);
  game->settle();
  // First the same device starts again with its own files, then the other folder logs in and
  // depends on what the server kept.
  for (const TestFolder* folder : {&device, &other}) {
    if (folder == &device) {
      open(device);
      ASSERT_TRUE(game->reachesMain());
    } else {
      enter(other, grownLogsIn);
    }
    hand().advance(0.5);
    EXPECT_TRUE(i().quests.daily.isRewarded("task14"));
    EXPECT_EQ(i().quests.daily.current("task14"), 15);
  }
  // The day changes within these 23 hours, and both the count and the mark of the chest start
  // afresh.
  server.type("time +23h");
  EXPECT_TRUE(hand().waitUntil([&] { return i().quests.daily.current("task14") == 0; }));
  EXPECT_FALSE(i().quests.daily.isRewarded("task14"));
}

TEST_F(QuestsByHand, MissionsAreWonAndTheNextOneIsWorthMore) {
  // One of these is run for single players and one for nations, as the two prizes further down
  // show.
  server.type("mission 4");
  server.type("mission 14");
  enter(device, logsIn("Alba"));
  hand().press("Missions");
  press("CtlMissionUI/Mission");
  ASSERT_TRUE(hand().waitFor("CtlMissionItem")) << hand().screen();
  EXPECT_NE(hand().screen().find("Bronze"), std::string::npos) << hand().screen();
  Value money = at("playerInfo.money.curPoints");
  for (int battle = 0; battle < 2; ++battle) i().deeds.did(deed::campaignBattle);
  hand().advance(0.2);
  game->close();
  // A call returns how many quests it paid. Repeated until none is left, so that only the mission
  // has something waiting when the window opens.
  while (i().quests.tasks.getAllRewards() > 0) {
  }
  press("Menu/BtnMission");
  EXPECT_TRUE(hand().sees("CtlMissionItem")) << "it opens where something waits\n" << hand().screen();
  press("CtlMissionItem/Collect");
  EXPECT_GE(at("playerInfo.money.curPoints"), money + 1000);
  game->settle();
  press("CtlMissionUI/MissionRank");
  EXPECT_TRUE(hand().waitFor("RankList/Alba")) << hand().screen();

  server.type("time +1d");
  server.type("time +1s");
  // Each letter becomes its type, rank and rewards in one string. A set hides duplicates, so the
  // number of messages is checked separately below.
  auto letters = [&] {
    std::set<std::string> all;
    for (FieldView message : FieldView(i().d.db)["interact"]["messages"])
      all.insert(message["msgType"].str() + ' ' + message["rank"].Print() + ' ' + message["rewards"].Print());
    return all;
  };
  // The prize of the nation has no rank of its own, which prints as null.
  const std::set<std::string> prizes = {R"(SoloMission 1 {"gem":100})", R"(NationMission null {"gem":50})"};
  EXPECT_TRUE(hand().waitUntil([&] { return letters() == prizes; })) << FieldView(i().d.db)["interact"];
  game->settle();
  open(device);
  ASSERT_TRUE(game->reachesMain());
  hand().advance(3);
  EXPECT_EQ(letters(), prizes) << "nobody is paid twice";
  EXPECT_EQ(FieldView(i().d.db)["interact"]["messages"].Count(), 2);

  // The same mission starts for the second time: funcNum becomes 2, the points are back at 0 and
  // the reward named is Silver instead of Bronze.
  server.type("mission 4");
  ASSERT_TRUE(hand().waitUntil([&] { return at("missions.policy4.funcNum") == 2; }));
  EXPECT_EQ(i().quests.missions.getMissionPoints(kSoloMission), 0);
  hand().press("Missions");
  press("CtlMissionUI/Mission");
  EXPECT_NE(hand().screen().find("Silver"), std::string::npos) << hand().screen();
}

// The window is closed right after the deed, or the line is dead.
TEST_F(QuestsByHand, PointsReachTheRankingOnceAndInTheirRun) {
  server.type("mission 4");
  enter(device, logsIn("Alba"));
  // Read from the server's store of the run, not from the game, so that the two can be compared.
  auto score = [&] {
    return server.with([](Realm& realm) {
      FieldView run = realm.store.read("missions")["runs"]["FR"]["policy4"];
      return run["points"][realm.players.find("Alba")].GetNumber();
    });
  };
  auto lose = [&](bool isLost) { server.with([=](Realm& realm) { realm.switches.lose = isLost; }); };
  // The game is dropped before the line works again; in the other order it could still send its
  // points on the way out, and nothing would be tested.
  auto comeBack = [&](const TestFolder& folder) {
    game.reset();
    lose(false);
    if (&folder == &device) {
      open(device);
      ASSERT_TRUE(game->reachesMain());
    } else {
      enter(folder, logsIn("Alba"));
    }
    game->settle();
    // Equal means that no point was lost and none was counted twice.
    EXPECT_EQ(score(), at("missions.policy4.curPoints"));
  };
  // From closing at once to waiting 3 seconds on the dead line. Three battles each time make
  // twelve in all.
  for (double moment : {0.0, 0.1, 0.5, 3.0}) {
    SCOPED_TRACE(moment);
    lose(true);
    for (int deeds = 0; deeds < 3; ++deeds) i().deeds.did(deed::campaignBattle);
    hand().advance(moment);
    comeBack(device);
  }
  EXPECT_GT(score(), 15);
  // The last that the server hears of this device is that it has still to tell them.
  i().deeds.did(deed::campaignBattle);
  i().sync.beatSoon();
  hand().advance(0.1);
  game.reset();
  EXPECT_EQ(server.with([](Realm& realm) {
    return realm.store.read(record::player, realm.players.find("Alba"))["missions"]["untold"].Count();
  }),
            1);
  // On the other device the points can't come from local files, only from the untold entry that
  // the server holds.
  comeBack(other);

  server.stop();
  // Fought while the server is down and told only after the next run has begun, so it must not
  // count there.
  i().deeds.did(deed::campaignBattle);
  hand().advance(1);
  game.reset();
  server.start();
  server.type("time +1d");
  server.type("mission 4");
  open(other);
  ASSERT_TRUE(game->reachesMain());
  game->settle();
  EXPECT_EQ(at("missions.policy4.funcNum"), 2);
  EXPECT_EQ(score(), 0) << "they were earned in the last run";
}

// Bo has one. It is his until the tapping begins, and nothing can be tapped before or after that.
TEST_F(QuestsByHand, ASpecialChestIsTappedForTenSeconds) {
  enter(device, logsIn("Bo"));
  auto openChest = [&] {
    press("Menu/BtnChest");
    press("CtlKingChestSlot/Open");
  };
  openChest();
  EXPECT_TRUE(hand().waitFor("CtlSpecialChestClaim/2"));
  hand().key(Key::escape);
  press("CtlResourcePopup");  // of gems, which leads to the shop
  EXPECT_TRUE(hand().sees("CtlSpecialChestClaim")) << "nobody leaves it by mistake";
  EXPECT_EQ(i().king.chests.list().Count(), 1);
  hand().settle();
  open(device);  // he was interrupted
  ASSERT_TRUE(game->reachesMain());

  // Fetched after the game was opened anew, because it refers to the data of that game. Setting it
  // changes the rule for the chests opened from here on.
  Field lastSeconds = i().d.db["gameSettings"]["dailyChestControl"]["specialChest"]["lastSeconds"];
  lastSeconds.SetNumber(0);  // no time to tap: it closes, and the chest stays
  openChest();
  hand().advance(7);
  EXPECT_FALSE(hand().sees("CtlSpecialChestClaim"));
  EXPECT_EQ(i().king.chests.list().Count(), 1);
  lastSeconds.SetNumber(10);

  openChest();
  auto& sparks = hand().find<KEBParticleSpark>("CtlSpecialChestClaim/KEBParticleSpark");
  EXPECT_FALSE(sparks.solid());
  ASSERT_TRUE(hand().waitFor("CtlSpecialChestClaim/GO !!!"));
  hand().advance(0.1);
  EXPECT_EQ(i().king.chests.list().Count(), 0);
  // The three sections printed as one string, so that whatever a tap brings shows as a difference.
  auto belongings = [&] {
    std::string all;
    for (const char* section : {"playerInfo", "scrolls", "items"}) all += i().d.db[section].Print();
    return all;
  };
  int brought = 0;
  for (int tap = 0; tap < 60; ++tap) {
    std::string before = belongings();
    hand().press(sparks);
    // Adds 1 if the tap changed anything. At least 50 of the 60 must, which leaves ten that may
    // bring nothing.
    brought += belongings() != before;
    // The guide comes in the middle of the tapping and a toast at taps 5, 15, 25 and so on, to
    // crowd the screen while it is checked.
    if (tap == 20) i().guide.begin(kKing);
    if (tap % 10 == 5) i().shell.toast("A battle was won by somebody who has a rather long name", "green");
    if (tap > 0) expectAllToBeReadable();
  }
  EXPECT_GE(brought, 50);
  // The sparks are asked before the window is waited away, as they are part of it.
  EXPECT_TRUE(hand().waitUntil([&] { return !sparks.solid(); }));
  EXPECT_TRUE(hand().waitUntil([&] { return !hand().sees("CtlSpecialChestClaim"); }));
}

TEST_F(QuestsByHand, WhoIsKilledHasARewardAndItsMarkOrNeither) {
  enter(device, grownLogsIn);
  hand().advance(10);
  game->settle();
  Value gem = at("playerInfo.gem");
  i().quests.tasks.getAllRewards();
  // From here on the device refuses its files, so what is collected just before the game is
  // dropped may not have been kept.
  game->platform.files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
  game.reset();
  open(device);
  ASSERT_TRUE(game->reachesMain());
  hand().advance(6);
  i().quests.tasks.getAllRewards();
  // Collecting again either pays, if nothing was kept, or does nothing, if all was. A reward
  // without its mark would end at 100 more, a mark without its reward at none.
  EXPECT_EQ(at("playerInfo.gem"), gem + 50);
}

}  // namespace
