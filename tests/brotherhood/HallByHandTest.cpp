// Brotherhoods as players see them: everything here is pressed.
#include "brotherhood/BrotherhoodRules.h"
#include "brotherhood/CtlBroCreateUI.h"
#include "core/Membership.h"
#include "tests/shared/PlayedGame.h"

class CtlBroBuffUI;
class CtlBroInfoUI;
class CtlBroInitUI;
class CtlBroInventoryUI;

namespace {

struct HallByHand : testing::Test {
  TestServer server;
  TestFolder first, second;

  static void enter(PlayedGame& game, std::string_view name, std::string_view password) {
    ASSERT_TRUE(game.reachesStart()) << game.hand.screen();
    game.logIn(name, password);
    ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  }
  template <class Panel>
  static void open(PlayedGame& game) {
    game.hand.find<UIEngine>().open<Panel>();
    game.hand.advance(0.5);
  }
  static void answerYes(PlayedGame& game) { game.press("Yes"); }
};

TEST_F(HallByHand, AFounderReadsHisNameAsHeTypedIt) {
  PlayedGame game(server, first.path);
  enter(game, "grown", "grown");
  Value material = game.player()["material"]["curPoints"].GetNumber();
  open<CtlBroInitUI>(game);
  game.press("Create");
  Button& create = game.hand.find<Button>("CtlBroCreateUI/" + game.text("Create"));

  game.press("BroNameHint");
  game.hand.type("Gatekeepers");
  game.hand.press(create);
  ASSERT_TRUE(game.hand.waitUntil([&] { return game.hand.sees(game.text("BroNameTaken")); }))
      << game.hand.screen();
  EXPECT_GE(game.player()["material"]["curPoints"], material);

  game.hand.find<CtlBroCreateUI>();  // still there, for another name
  game.hand.press("Gatekeepers");
  game.hand.type("<b>[1]");
  game.hand.press(create);
  ASSERT_TRUE(game.hand.waitUntil([&] { return isPlayerInBrotherhood(game.engine()); }))
      << game.hand.screen();
  game.hand.advance(0.5);
  EXPECT_FALSE(game.hand.seek<CtlBroCreateUI>()) << "The panel for outsiders stayed open";

  open<CtlBroInfoUI>(game);
  EXPECT_TRUE(game.hand.sees("Gatekeepers<b>[1]")) << game.hand.screen();
  EXPECT_TRUE(game.hand.sees(game.text("BroMemberNr") + " 1/30")) << game.hand.screen();

  Value coins = game.player()["broCoin"].GetNumber();
  game.press("BtnDonate");
  game.hand.press("CtlDonationItem/0");  // of the last thing that he owns, an item
  game.hand.type("2");
  game.hand.key(Key::enter);
  game.hand.press("CtlDonationUI/" + game.text("BtnDonate"));
  ASSERT_TRUE(game.hand.waitUntil([&] { return game.player()["broCoin"] > coins; })) << game.hand.screen();
  game.hand.advance(0.5);
  EXPECT_TRUE(game.hand.sees("CtlBroHallUI")) << "The donation leads back to the hall";
}

TEST_F(HallByHand, APresidentPromotesAndThrowsOut) {
  auto beatsOften = [](StartOptions& options) { options.heartbeatInterval = 2; };
  PlayedGame alba(server, first.path, beatsOften), bo(server, second.path, beatsOften);
  enter(alba, "Alba", "palisade");
  enter(bo, "Bo", "palisade");
  open<CtlBroInfoUI>(bo);
  open<CtlBroInfoUI>(alba);
  alba.hand.press("CtlBroHallUI/Bo");
  alba.press("Promote");
  answerYes(alba);
  auto isOfficerNow = [&] { return isOfficer(bo.engine()); };
  ASSERT_TRUE(bo.hand.waitUntil([&] {
    alba.hand.advance(0.1);
    return isOfficerNow();
  })) << alba.hand.screen();

  alba.hand.press("CtlBroHallUI/Bo");
  alba.press("Kick");
  answerYes(alba);
  ASSERT_TRUE(bo.hand.waitUntil([&] {
    alba.hand.advance(0.1);
    return !isPlayerInBrotherhood(bo.engine());
  })) << alba.hand.screen();
  bo.hand.advance(0.5);
  EXPECT_TRUE(bo.hand.sees(bo.text("BroKicked"))) << bo.hand.screen();
  EXPECT_FALSE(bo.hand.sees("CtlBroInfoUI"));
}

}  // namespace
