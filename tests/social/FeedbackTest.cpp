// What players write to those who run the game, and who has invited them.
#include "engine/Button.h"
#include "engine/InputField.h"
#include "server/Realm.h"
#include "tests/shared/PlayedGame.h"

namespace {

TEST(Feedback, ReachesThoseWhoRunTheGame) {
  TestServer server;
  TestFolder device;
  PlayedGame game(server, device.path);
  ASSERT_TRUE(game.reachesStart());
  game.logIn("Bo", "palisade");
  ASSERT_TRUE(game.reachesMain()) << game.hand.screen();
  auto toast = [&](std::string_view key) { return game.hand.waitFor(game.text(key), 5); };
  auto letters = [&] {
    return server.with([](Realm& realm) { return BSONObject(realm.store.read("feedback")["letters"]); });
  };

  game.press("Setting");
  game.press("Feedback");
  game.hand.press("CtlFeedbackUI/Send");
  EXPECT_TRUE(toast("FeedbackEmpty"));
  game.press("FeedbackHint");
  game.hand.type("first line");
  game.hand.key(Key::enter);
  // "first line" and the line break, which Enter adds here instead of sending, are 11 characters;
  // 1990 more make 2001. Only the one above 2000 is cut off, so 1989 of the x arrive.
  game.hand.type(std::string(1990, 'x'));
  EXPECT_EQ(game.hand.find<InputField>().value().size(), 2001u);
  game.hand.press("CtlFeedbackUI/Send");
  EXPECT_TRUE(toast("TextMax500"));
  EXPECT_TRUE(toast("FeedbackThanks")) << game.hand.screen();
  // A count of one also shows that the empty attempt before sent nothing.
  ASSERT_EQ(letters().Count(), 1);
  EXPECT_EQ(letters()[0]["name"], "Bo");
  EXPECT_EQ(letters()[0]["content"], "first line\n" + std::string(1989, 'x'));
  EXPECT_EQ(game.hand.find<InputField>().value(), "");

  game.press("Other");
  auto invite = [&](std::string_view name) {
    game.press("InvitationHint");
    // The name tried before may still be in the field; once selected, it is replaced by the typed
    // one.
    game.hand.key(Key::selectAll);
    game.hand.type(name);
    game.hand.press("CtlInvitationUI/Send");
  };
  invite("nobody");
  EXPECT_TRUE(toast("InvitationInvalid"));
  invite("Bo");
  EXPECT_FALSE(game.engine().d.db["interact"]["invitationCode"]) << "one's own name is no invitation";
  TestFolder other;
  // With a heartbeat every 2 seconds, the 5 seconds at the end are enough for Alba to hear of the
  // invitation without doing anything herself.
  PlayedGame alba(server, other.path, [](StartOptions& options) { options.heartbeatInterval = 2; });
  ASSERT_TRUE(alba.reachesStart());
  alba.logIn("Alba", "palisade");
  ASSERT_TRUE(alba.reachesMain());
  // Small letters and a space at the end still find her, and what is stored is the name as her
  // account has it.
  invite("alba ");
  EXPECT_TRUE(toast("InvitationActivated"));
  EXPECT_EQ(game.engine().d.db["interact"]["invitationCode"], "Alba") << "as she is called";
  alba.hand.advance(5);
  EXPECT_EQ(alba.engine().d.db["interact"]["invited"], 1);
}

}  // namespace
