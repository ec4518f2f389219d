// A player is led, rewarded and ranked, in the real game against the server.
#include "city/City.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "quests/CtlDailyTaskUI.h"
#include "quests/CtlMissionUI.h"
#include "tests/shared/PlayedGame.h"
#include "ui/CtlRewardUI.h"

namespace {

RoutineOf<bool> grown(Accounts& accounts) { return accounts.login("grown", "grown"); }
RoutineOf<bool> alba(Accounts& accounts) { return accounts.login("Alba", "palisade"); }

struct QuestsByHand : TwoDevices {
  Hand& hand() { return game->hand; }
  DataEngine& i() { return game->engine(); }
  void enter(const TestFolder& folder, RoutineOf<bool> (*who)(Accounts&)) {
    open(folder);
    signIn(who);
  }
  void press(std::string_view words) {
    ASSERT_TRUE(hand().waitFor(words)) << words << '\n' << hand().screen();
    hand().press(words);
    hand().advance(0.3);
  }
  void pressChest(std::string_view taskID) {
    for (Node* child : hand().find<CtlDailyTaskItem>(taskID).children())
      if (auto* chest = dynamic_cast<Button*>(child)) return hand().press(*chest);
  }
  bool toasts(std::string_view key) { return hand().waitFor("ToastMsg/" + game->text(key)); }
  Value at(std::string_view path) { return fieldAt(FieldView(i().d.db), path).GetNumber(); }
  // Until the server knows all, and it is on disk.
  void settle() {
    hand().advance(2.2);
    hand().waitUntil([&] { return i().d.timer < 1 && game->platform.idle(); });
    hand().advance(0.5);
    hand().waitUntil([&] { return game->platform.idle(); });
  }
};

TEST_F(QuestsByHand, ANewPlayerIsLedFromStepToStepAndPaid) {
  open(device);
  ASSERT_TRUE(game->tryAsGuest());
  hand().advance(1);
  EXPECT_FALSE(hand().sees("Menu/!"));
  press("GuideLine/Build a camp");
  EXPECT_TRUE(hand().sees("CtlMissionUI/Build a camp")) << hand().screen();
  hand().key(Key::escape);
  ASSERT_TRUE(i().city.create(kind::camp, {0, 160}));
  hand().advance(1.5);
  EXPECT_TRUE(hand().sees("GuideLine/Train soldiers")) << hand().screen();
  EXPECT_TRUE(hand().sees("Menu/!"));
  press("Missions");
  Value sand = at("playerInfo.timeSand.curPoints"), gem = at("playerInfo.gem"),
        exp = at("playerInfo.prestige");
  press("CtlQuestItem/Collect");
  EXPECT_TRUE(toasts("RewardsClaimed"));
  EXPECT_EQ(gem, 500);
  EXPECT_EQ(at("playerInfo.gem"), 505);
  EXPECT_EQ(at("playerInfo.prestige"), exp + 20);
  EXPECT_GE(at("playerInfo.timeSand.curPoints"), sand + 300);
  EXPECT_FALSE(hand().sees("CtlMissionUI/Build a camp")) << hand().screen();
  EXPECT_FALSE(hand().sees("Menu/!"));
}

TEST_F(QuestsByHand, WhoHasPlayedForLongCollectsAllAtOnceAndKeepsIt) {
  enter(device, grown);
  hand().advance(10);
  hand().press("Missions");
  hand().advance(0.5);
  auto quests = i().quests.tasks.getAvaiableQuests();
  auto isFinished = [&](const Quest* quest) { return i().quests.tasks.isQuestFinished(quest->key); };
  EXPECT_EQ(std::ranges::count_if(quests, isFinished), 18);
  Value sand = at("playerInfo.timeSand.curPoints"), gem = at("playerInfo.gem"),
        exp = at("playerInfo.prestige");
  press(game->text("BtnClaimAll"));
  EXPECT_EQ(at("playerInfo.gem"), gem + 50);
  EXPECT_EQ(at("playerInfo.prestige"), exp + 600);
  EXPECT_NEAR(static_cast<double>(at("playerInfo.timeSand.curPoints")), static_cast<double>(sand + 9800), 5);
  EXPECT_FALSE(hand().sees(game->text("BtnClaimAll")));
  press("CtlQuestItem/" + game->text("Strategy"));
  EXPECT_TRUE(hand().sees("CtlResearchUI")) << hand().screen();

  settle();
  enter(other, grown);
  hand().advance(10);
  quests = i().quests.tasks.getAvaiableQuests();
  EXPECT_EQ(std::ranges::count_if(quests, isFinished), 0);
  EXPECT_EQ(at("playerInfo.gem"), gem + 50);
}

TEST_F(QuestsByHand, AChestOfTheDayStaysOpenedUntilTheNextDay) {
  enter(device, grown);
  i().deeds.did(deed::trainSpies, 15);
  hand().press("Missions");
  press("CtlMissionUI/" + game->text("DailyTitle"));
  EXPECT_TRUE(hand().sees("15/5")) << hand().screen();
  EXPECT_TRUE(hand().sees("VIP Lv. 2"));
  pressChest("task14");
  EXPECT_TRUE(hand().waitFor("CtlRewardUI")) << hand().screen();
  EXPECT_EQ(hand().find<RowList<GoodTile>>().count(), 10);
  settle();
  for (const TestFolder* folder : {&device, &other}) {
    if (folder == &device) {
      open(device);
      ASSERT_TRUE(game->reachesMain());
    } else {
      enter(other, grown);
    }
    hand().advance(0.5);
    EXPECT_TRUE(i().quests.daily.isRewarded("task14"));
    EXPECT_EQ(i().quests.daily.current("task14"), 15);
  }
  server.type("time +23h");
  EXPECT_TRUE(hand().waitUntil([&] { return i().quests.daily.current("task14") == 0; }));
  EXPECT_FALSE(i().quests.daily.isRewarded("task14"));
}

TEST_F(QuestsByHand, AMissionIsWonAndTheNextOneIsWorthMore) {
  server.type("mission 4");
  enter(device, alba);
  hand().press("Missions");
  press("CtlMissionUI/" + game->text("Mission"));
  ASSERT_TRUE(hand().waitFor("CtlMissionItem")) << hand().screen();
  EXPECT_NE(hand().screen().find("Bronze"), std::string::npos) << hand().screen();
  Value money = at("playerInfo.money.curPoints");
  for (int battle = 0; battle < 2; ++battle) i().deeds.did(deed::campaignBattle);
  hand().advance(0.2);
  press("CtlMissionItem/Collect");
  EXPECT_GE(at("playerInfo.money.curPoints"), money + 1000);
  settle();

  server.type("time +1d");
  server.type("time +1s");
  ASSERT_TRUE(hand().waitUntil([&] { return FieldView(i().d.db)["interact"]["messages"].Count() == 1; }));
  FieldView message = FieldView(i().d.db)["interact"]["messages"][0];
  EXPECT_EQ(message["msgType"], "SoloMission");
  EXPECT_EQ(message["rank"], 1);
  EXPECT_EQ(message["rewards"].Print(), R"({"gem":100})");

  server.type("mission 4");
  ASSERT_TRUE(hand().waitUntil([&] { return i().quests.missions.getMissionPoints(kSoloMission) == 0; }));
  hand().advance(1.2);
  EXPECT_NE(hand().screen().find("Silver"), std::string::npos) << hand().screen();
}

TEST_F(QuestsByHand, WhoIsKilledHasARewardAndItsMarkOrNeither) {
  enter(device, grown);
  hand().advance(10);
  settle();
  Value gem = at("playerInfo.gem");
  i().quests.tasks.getAllRewards();
  game->platform.files.allow = [](std::string_view, const std::filesystem::path&) { return false; };
  game.reset();
  open(device);
  ASSERT_TRUE(game->reachesMain());
  hand().advance(6);
  i().quests.tasks.getAllRewards();
  EXPECT_EQ(at("playerInfo.gem"), gem + 50);
}

}  // namespace
