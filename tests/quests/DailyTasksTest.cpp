// Who may open which chest of the day, and when a day begins.
#include "core/Goods.h"
#include "quests/QuestRules.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/Tables.h"

namespace {

using Access = DailyTasks::Access;

// Starts from a saved player and removes what is recorded of the day, so the first frame() finds
// none and begins one.
struct Daily : RulesGame {
  Daily() : RulesGame(serverPlayer("grown").Print()) {
    i.d.db["playerInfo"].RemoveField("dailyNoticeUntil");
    i.d.db["playerInfo"].RemoveField("dailyTask");
  }
  DailyTasks& daily = i.quests.daily;
  void set(std::string_view path, const FieldContent& value) { putAt(i.d.db, path, value); }
};

TEST(DailyTask, BeginsAtItsMomentAndOnlyOnce) {
  Daily game;
  Value points = game.i.goods.held(good::vipPoints);
  game.daily.frame();
  // The moment is in milliseconds: 23 * 3,600,000 = 82,800,000 after now.
  EXPECT_EQ(game.daily.nextDay(), RulesGame::now + 23 * 3'600'000) << "a player without a day begins one";
  game.i.deeds.did(deed::trainSpies, 15);
  EXPECT_TRUE(game.daily.claimRewards("task14"));
  EXPECT_FALSE(game.daily.claimRewards("task14"));
  EXPECT_TRUE(game.daily.getDailyRewards());
  EXPECT_FALSE(game.daily.getDailyRewards());
  EXPECT_EQ(game.i.goods.held(good::vipPoints), points + 2) << "one with the day, one with its reward";

  // One millisecond before the moment the old day still stands, with its task rewarded. At the
  // moment itself the new one begins, so the boundary belongs to the new day.
  game.i.d.serverTime = game.daily.nextDay() - 1;
  game.daily.frame();
  EXPECT_TRUE(game.daily.isRewarded("task14"));
  game.i.d.serverTime += 1;
  game.daily.frame();
  game.i.deeds.did(deed::trainSpies, 3);
  game.daily.frame();
  // Counting starts afresh: 3 and not 15 + 3 = 18, and the task can be rewarded again.
  EXPECT_EQ(game.daily.current("task14"), 3);
  EXPECT_FALSE(game.daily.isRewarded("task14"));
  EXPECT_TRUE(game.daily.hasDailyRewards());
  // The third point comes with the second day, whose own reward is still waiting.
  EXPECT_EQ(game.i.goods.held(good::vipPoints), points + 3);
}

TEST(DailyTask, IsOpenLockedOrHidden) {
  struct Case {
    const char* rules;
    Value palaceLv, vipLv;
    const char* ubid;
    Access::State state;
    const char* need;
  };
  const char *any = R"({"target":1,"unlock":"any"})",
             *casino = R"({"target":1,"unlock":"casinoUnlockPalaceLv"})",
             *vip = R"({"target":1,"unlock":"casinoUnlockPalaceLv","unlockVIP":5})",
             *in = R"({"target":1,"unlock":"inbro"})", *out = R"({"target":1,"unlock":"nobro"})";
  // With "unlockVIP" 5 the chest is hidden at VIP 3, shown as locked at 4, one level below, and
  // open at 5. The casino rule opens at palace level 3. The last two rows are rules that nobody
  // knows, and high levels don't open them.
  const Case cases[] = {
      {any, 1, 1, "", Access::open, ""},
      {casino, 2, 1, "", Access::locked, "Palace Lv. 3"},
      {casino, 3, 1, "", Access::open, ""},
      {vip, 3, 3, "", Access::hidden, ""},
      {vip, 3, 4, "", Access::locked, "VIP Lv. 5"},
      {vip, 3, 5, "", Access::open, ""},
      {vip, 2, 5, "", Access::locked, "Palace Lv. 3"},
      {in, 1, 1, "", Access::locked, "Brotherhood"},
      {in, 1, 1, "b", Access::open, ""},
      {out, 1, 1, "", Access::open, ""},
      {out, 1, 1, "b", Access::hidden, ""},
      {R"({"target":1,"unlock":"palaceLv"})", 10, 10, "", Access::hidden, ""},
      {"{}", 10, 10, "", Access::hidden, ""},
  };
  Daily game;
  // Begins the day first, as the loop writes its task into the day's record.
  game.daily.frame();
  for (const Case& one : cases) {
    SCOPED_TRACE(std::string(one.rules) + " palace " + std::to_string(one.palaceLv) + " VIP " +
                 std::to_string(one.vipLv));
    game.set("gameSettings.dailyTask", BSONObject{{"task5", BSONObject(one.rules)}});
    game.set("buildings.palaceLv", one.palaceLv);
    game.set("interact.ubid", one.ubid);
    // The VIP level isn't stored but follows from points, so the player gets just the points at
    // which the wanted level starts.
    game.set("playerInfo.vip.currentPoints",
             game.at("gameSettings.vip.v" + std::to_string(one.vipLv) + ".points").GetNumber());
    EXPECT_EQ(game.daily.accessTo("task5").state, one.state);
    EXPECT_EQ(game.daily.accessTo("task5").need, one.need);
    // The task has reached its target of 1 and isn't rewarded yet, so access alone decides whether
    // the claim succeeds.
    game.set("playerInfo.dailyTask.task5", BSONObject{{"current", 1}, {"rewarded", false}});
    EXPECT_EQ(game.daily.claimRewards("task5"), one.state == Access::open);
  }
  // Access to each unknown rule is asked for more than once, yet it is logged only once.
  EXPECT_EQ(game.platform.log.errors(), 2) << "a line for each rule that nobody knows";
}

}  // namespace
