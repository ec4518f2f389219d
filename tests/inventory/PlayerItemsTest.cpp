// A player opens boxes and uses boosts, in the real game against the server.
#include "core/Goods.h"
#include "core/Path.h"
#include "inventory/CtlInventoryUI.h"
#include "tests/shared/PlayedGame.h"
#include "ui/CtlRewardUI.h"

namespace {

// Each test begins with the player already in the game on the first device.
struct PlayerItemsTest : TwoDevices {
  void SetUp() override { enter(device); }
  Value found() {  // all scrolls and items
    FieldView db = game->engine().d.db;
    Value sum = 0;
    // Counts copies of level 1 and leaves compound scrolls out, so a box that brought something of
    // that sort would not show in the sum.
    for (FieldView scroll : db["scrolls"]) sum += scroll["lv1Count"].GetNumber();
    for (FieldView item : db["items"]) sum += item["count"].GetNumber();
    return sum;
  }
  void activate(std::string_view item) {
    // The second child of a row is its button; a change in the order of the children breaks this
    // and the cast further down.
    hand().press(*hand().find<CtlPlayerItem>(item).children().at(1));
    hand().advance(0.2);
  }
};

TEST_F(PlayerItemsTest, ABoxShowsWhatItBringsAndABoostRunsForADay) {
  const Value boxes = at("playerInfo.items.box1") + at("playerInfo.items.box2");
  server.type("send grown chests3.json");
  // The boxes come by way of the server, so they have to be waited for. The sum of both kinds is
  // compared, since the three are spread over them.
  ASSERT_TRUE(hand().waitUntil(
      [&] { return at("playerInfo.items.box1") + at("playerInfo.items.box2") == boxes + 3; }));

  game->engine().shell.open<CtlInventoryUI>();
  hand().advance(0.3);
  hand().press("CtlInventoryUI/" + game->text("PlayerItems"));
  const Value before = found(), box1 = at("playerInfo.items.box1");
  activate("box1");
  ASSERT_TRUE(hand().sees("CtlRewardUI")) << hand().screen();
  EXPECT_EQ(at("playerInfo.items.box1"), box1 - 1);
  // The ten goods are already his when the window opens. It shows them but doesn't hand them out,
  // so closing it early loses nothing.
  EXPECT_EQ(found(), before + 10);
  EXPECT_EQ(hand().find<RowList<GoodTile>>().count(), 10);
  EXPECT_FALSE(hand().sees("CtlRewardUI/" + game->text("BetOK"))) << "the goods come first";
  // A tap on one of the goods ends the slow showing, and the button to go on appears at once.
  hand().press(hand().find<RowList<GoodTile>>().row(0));
  EXPECT_TRUE(hand().sees("CtlRewardUI/" + game->text("BetOK"))) << "nobody has to wait for them";
  // A second list is queued while the first is still on the screen. It has to wait for the button:
  // the count stays at 10 and then becomes 1.
  game->engine().shell.rewards.push_back({{{&good::gem, "", 5}}});
  hand().advance(0.2);
  EXPECT_EQ(hand().find<RowList<GoodTile>>().count(), 10) << "the next list waits";
  hand().press("CtlRewardUI/" + game->text("BetOK"));
  hand().advance(0.2);
  EXPECT_EQ(hand().find<RowList<GoodTile>>().count(), 1);
  hand().key(Key::escape);
  hand().advance(0.2);
  EXPECT_FALSE(hand().sees("CtlRewardUI"));
  EXPECT_TRUE(hand().sees("CtlInventoryUI"));

  const Value begun = game->engine().d.serverTime;
  activate("allAtk1Day");
  const Value until = at("buff.allAtk1Day");
  // The server's clock runs on during the press and the short wait after it, hence the minute of
  // tolerance.
  EXPECT_NEAR(static_cast<double>(until), static_cast<double>(begun + kDay), static_cast<double>(kMinute));
  activate("allAtk1Day");
  // Compared exactly, because the second day is added to the end of the first and doesn't depend
  // on the moment of the press.
  EXPECT_EQ(at("buff.allAtk1Day"), until + kDay) << "the second day follows the first";
  EXPECT_EQ(at("playerInfo.items.allAtk1Day"), 0);
  EXPECT_TRUE(static_cast<Button*>(hand().find<CtlPlayerItem>("allAtk1Day").children().at(1))->grey)
      << "none is left, but it still runs";
  hand().key(Key::escape);
  // While the panel stays open, the used-up boost keeps its row with a grey button. After opening
  // it anew the row is gone.
  game->engine().shell.open<CtlInventoryUI>();
  hand().advance(0.3);
  hand().press("CtlInventoryUI/" + game->text("PlayerItems"));
  // Waits for a row that must be there, so that the missing one is judged by a list that has been
  // filled.
  EXPECT_TRUE(hand().waitFor("box1"));
  EXPECT_FALSE(hand().sees("allAtk1Day"));
}

}  // namespace
