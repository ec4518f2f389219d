/*
 * Follows the king's chests from being earned through being prepared to being opened. The first
 * tests work on the rules alone: they earn chests through the king, move the clock by hand and
 * read the result from the player's chest record, the badges and the queue of rewards. A chest has
 * to be prepared, and its time or a payment has to end that, before its goods come out. The last
 * test does the same with presses in a played game and starts it anew to see what was saved.
 */
#include "king/KingChests.h"

#include "core/GemPrices.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/KingRecord.h"
#include "core/Loot.h"
#include "king/CtlKingChestUI.h"
#include "king/KingRules.h"
#include "tests/city/TestCity.h"
#include "tests/shared/PlayedGame.h"
#include "ui/CtlRewardUI.h"

namespace {

struct KingChestsTest : testing::Test {
  TestCity game{"grown"};
  DataEngine& i = game.i;
  KingChests& chests = i.king.chests;
  // Initialised by chest(), which puts a new king into the data, so i has to be declared before
  // it. It refers to a place inside that king; replacing the king later would leave it behind.
  Field record = chest();

  void SetUp() override { begin(); }
  Field chest() {
    i.d.db["playerInfo"]["king"] = newKing();
    return i.d.db["playerInfo"]["king"]["chest"];
  }
  void begin(Value vipPoints = 0) {
    game.own(good::vipPoints, vipPoints);
    // Zero lies before any present time, so start() takes the daily reset as due and begins a new
    // day.
    record["nextChestReset"] = 0;
    chests.start();
  }
  // The kinds stand in the order of their slots, each followed by a blank, so one text shows both
  // the order and the number. No chests give an empty text.
  std::string kinds() {
    std::string all;
    for (FieldView chest : chests.list()) all += chest["type"].str() + ' ';
    return all;
  }
  // Counts in milliseconds of the server's clock, not in seconds.
  void pass(Value time) {
    i.d.serverTime += time;
    chests.frame();
  }
};

TEST_F(KingChestsTest, EachKindIsEarnedOnceADayWhileThereIsRoom) {
  // The second match brings nothing, since that kind has already been earned on this day.
  for (const char* kind : {"match", "match", "share", "campaign"}) i.king.earnChest(kind);
  EXPECT_EQ(kinds(), "matchChest shareChest campaignChest ");
  EXPECT_EQ(chests.waysToMore(), (std::vector<std::string_view>{"ChestWWUnlock", "ChestSpecialUnlock"}));
  i.king.earnChest("worldWar");
  EXPECT_EQ(kinds(), "matchChest shareChest campaignChest worldWarChest ") << "four slots are full";
  // The special chest found no free slot. It isn't marked as got, so it can still come later.
  EXPECT_FALSE(record["specialChestGot"].b());
  // Takes out the share chest and so makes room for one. The next match brings no second match
  // chest but the special one that is still due.
  record["slotData"].RemoveAt(1);
  i.king.earnChest("match");
  EXPECT_EQ(kinds(), "matchChest campaignChest worldWarChest specialChest ")
      << "made up for with the next battle";

  record["slotData"].Clear();
  i.king.earnChest("match");
  // There is plenty of room now, so it is the day that holds the match chest back and not the
  // slots.
  EXPECT_EQ(kinds(), "");
  pass(Period::day);
  i.king.earnChest("match");
  EXPECT_EQ(kinds(), "matchChest ");
}

TEST_F(KingChestsTest, TheVIPLevelBringsSlotsAndAChestADay) {
  EXPECT_EQ(chests.slots().open, 4);
  begin(60);
  // Sixty VIP points open a fifth slot and bring the chest of the day.
  EXPECT_EQ(chests.slots().open, 5);
  EXPECT_EQ(kinds(), "vipChest ");
  chests.start();
  EXPECT_EQ(kinds(), "vipChest ") << "not again on that day";
  i.goods.incVIPPoints(1000);
  // The further slots open with the points themselves, without another start().
  EXPECT_EQ(record["unlockedSlot"], 7);
}

TEST_F(KingChestsTest, OneIsPreparedAtATimeAndThenOpened) {
  i.king.earnChest("match");
  i.king.earnChest("campaign");
  // A chest that hasn't been prepared can't be opened, and a slot without a chest gives the same
  // answer when asked to prepare.
  EXPECT_EQ(chests.open(0).reason, Refusal::gone);
  ASSERT_FALSE(chests.prepare(0));
  EXPECT_EQ(chests.prepare(1).reason, Refusal::upgrading);
  EXPECT_EQ(chests.prepare(7).reason, Refusal::gone);

  // While he is asked whether he will pay for it, it gets ready by itself.
  chests.gemRequestOpen(0);
  EXPECT_TRUE(i.gemUsage.isValid());
  // Clears the badge, so that the one checked below is certain to come from the end of the ten
  // minutes.
  i.badges = {};
  pass(10 * kMinute);
  EXPECT_TRUE(i.badges.isChestReadyToOpen);
  const Value gems = i.goods.held(good::gem);
  // The offer was made while the chest still needed time. It is looked at again when he pays, and
  // as nothing is left to shorten, it fails and takes no gems.
  EXPECT_FALSE(i.gemUsage.doGemUsage());
  EXPECT_EQ(i.goods.held(good::gem), gems);

  ASSERT_FALSE(chests.open(0));
  // The opened chest leaves the list and the next one moves up, so the campaign chest is at 0 from
  // now on.
  EXPECT_EQ(kinds(), "campaignChest ");
  ASSERT_EQ(i.shell.rewards.size(), 1u);
  EXPECT_EQ(i.shell.rewards[0].lots.size(), 10u);
  EXPECT_EQ(i.shell.rewards[0].chest, "matchChest");

  i.goods.incGem(1000);
  ASSERT_FALSE(chests.prepare(0));
  chests.gemRequestOpen(0);
  // Paying ends the preparation and opens the chest in one step; no call of open() is needed.
  EXPECT_TRUE(i.gemUsage.doGemUsage());
  EXPECT_EQ(kinds(), "");
  EXPECT_EQ(i.shell.rewards.size(), 2u);
  // Zero means that none is being prepared, so the next one could begin.
  EXPECT_EQ(chests.preparingUntil(), 0);
}

TEST_F(KingChestsTest, ASpecialChestHoldsAsMuchAsCanBeTapped) {
  BSONObject rewards =
      i.loot().generateSpecialChestRewards(i.d.db["gameSettings"]["dailyChestControl"]["specialChest"], 1000);
  EXPECT_EQ(rewards.Count(), 50);
  std::map<std::string, int> count;
  for (FieldView reward : rewards) ++count[reward["type"].str()];
  // The kinds within a group may vary, so the sums are checked: 10 scrolls and items and 30
  // resources out of 50. A kind that wasn't drawn counts as 0.
  EXPECT_EQ(count["scroll"] + count["item"], 10);
  EXPECT_EQ(count["money"] + count["material"] + count["civilizationRes"] + count["timeSand"], 30);
  EXPECT_EQ(i.goods.grant(rewards, "test").Count(), 0);
}

// A fixture of its own, because this test needs the played game and not the bare rules above.
struct PlayedChests : TwoDevices {};

TEST_F(PlayedChests, AChestIsPreparedAndOpenedByHand) {
  enter(device);
  press("BtnChest");
  auto& slots = hand().find<RowList<CtlKingChestSlot>>();
  // The panel shows eight slots, whether they are open for him or not.
  EXPECT_EQ(slots.count(), 8) << hand().screen();
  press("Prepare");
  // While it is being prepared the button carries the price of the time left. Once it is ready,
  // the same button says just "Open", as pressed below.
  EXPECT_TRUE(hand().sees("Open " + std::to_string(calcTimeToGem(game->engine(), 10 * kMinute))))
      << hand().screen();
  // The panel is closed while the time passes; opening it takes the badge away again.
  hand().key(Key::escape);
  server.type("time +10m");
  ASSERT_TRUE(hand().waitUntil([&] { return game->engine().badges.isChestReadyToOpen; }));
  press("BtnChest");
  EXPECT_FALSE(game->engine().badges.isChestReadyToOpen);
  press("Open");
  ASSERT_TRUE(hand().sees("CtlRewardUI")) << hand().screen();
  EXPECT_EQ(hand().find<RowList<GoodTile>>().count(), 10);
  EXPECT_EQ(game->player()["king"]["chest"]["slotData"].Count(), 0);

  // What is done at once is on the disk: neither the chest nor what was in it comes twice.
  const std::string king = game->player()["king"].Print();
  open(device);
  ASSERT_TRUE(game->reachesMain());
  EXPECT_EQ(game->player()["king"].Print(), king);
}

}  // namespace
