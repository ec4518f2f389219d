// Three players talk: for nothing, for gems, too fast, over a dead line, and in other languages.
#include "core/Deeds.h"
#include "core/TranslationSystem.h"
#include "social/CtlChatUI.h"
#include "social/SocialRules.h"
#include "storage/LocalAccounts.h"
#include "tests/core/RulesGame.h"
#include "tests/shared/PlayedGame.h"
#include "tests/shared/WebServer.h"

namespace {

// TestFolder stands first among the bases because path must exist before PlayedGame is built with
// it; swapped, PlayedGame would be given the path of a folder that is not there yet.
class Talker : private TestFolder, public PlayedGame {
 public:
  Talker(TestServer& server, std::string_view name, const std::function<void(StartOptions&)>& change = {})
      : PlayedGame(server, path, change) {
    EXPECT_TRUE(reachesStart());
    logIn(name, "palisade");
    EXPECT_TRUE(reachesMain()) << hand.screen();
    hand.waitUntil([this] { return engine().a.isConnected(); });
    hand.advance(0.5);
    if (name == "Cleo") {  // there is news for those who have a city
      for (const char* news : {"CtlUpgradeNotice/×", "CtlAnnouncementUI/OK"}) {
        hand.waitFor(news);
        hand.press(news);
      }
    }
    press("Chat");
  }
  void write(std::string_view text) {
    press("SendMsgHint");
    hand.type(text);
    hand.key(Key::enter);
  }
  bool sees(const std::string& words) {
    return soon([&] { return hand.sees(words); });
  }
  Value gems() { return player()["gem"].GetNumber(); }
};

struct Chats : testing::Test {
  TestServer server;
};

TEST_F(Chats, ArePaidForFromTheSixthMessageOn) {
  Talker alba(server, "Alba"), cleo(server, "Cleo");
  std::string deeds;
  // The names are joined without a gap, so the comparison with "chatWorld" below also proves that
  // the deed was told exactly once.
  alba.engine().deeds.done.connect([&](const Done& done) { deeds += done.deed.name; });
  alba.write("hello <color=#FF0000>[2]");
  EXPECT_TRUE(cleo.sees("CtlChatUI/hello <color=#FF0000>[2]")) << cleo.hand.screen();
  for (const char* seen : {"Alba", "VIP 4"}) EXPECT_TRUE(cleo.hand.sees(std::string("CtlChatUI/") + seen));
  EXPECT_EQ(deeds, "chatWorld");
  alba.hand.press(alba.text("Brotherhood"));
  alba.write("brothers");
  EXPECT_TRUE(alba.sees("CtlChatUI/brothers"));
  for (const char* task : {"task11", "task12"})
    EXPECT_EQ(alba.player()["dailyTask"][task]["current"], 1) << task;
  alba.hand.press(alba.text("World"));

  // Counts from 2 because "hello" was the first world message. The one to the brotherhood takes
  // nothing from the five free ones, so the gems stay at 500.
  for (int n = 2; n <= 5; ++n) alba.write("free");
  alba.hand.advance(0.1);
  EXPECT_EQ(alba.gems(), 500);
  EXPECT_TRUE(alba.hand.sees("CtlChatUI/5"));  // the price
  server.type("hush chat 600");
  // Fifty seconds of game time pass with a real pause between, which lets other threads work. The
  // next test takes the same steps and then finds the connection gone.
  alba.hand.pass(34);
  std::this_thread::sleep_for(std::chrono::milliseconds(100));
  alba.hand.pass(16);
  alba.write("paid");
  // The dead line treats the two kinds differently: a paid message is refused and keeps its text,
  // while a free one to the nation is accepted, counted at once and delivered when the line is
  // back.
  EXPECT_TRUE(alba.hand.sees(alba.text("MsgServerNotAvailable")));
  EXPECT_TRUE(alba.hand.sees("CtlChatUI/paid")) << "it stays in the field";
  alba.hand.press(alba.text("Nation"));
  alba.write("for nothing");
  EXPECT_EQ(alba.player()["chatNationSend"], 1);
  server.type("hush chat 0");
  EXPECT_TRUE(alba.soon([&] { return alba.engine().a.isConnected(); }));
  EXPECT_TRUE(alba.sees("CtlChatUI/for nothing"));
  alba.hand.press(alba.text("World"));
  EXPECT_EQ(alba.gems(), 500);
  alba.hand.press("CtlChatUI/5");
  EXPECT_TRUE(cleo.sees("CtlChatUI/paid"));
  EXPECT_TRUE(alba.soon([&] { return alba.gems() == 495; })) << alba.gems();
  EXPECT_EQ(alba.player()["chatWorldSend"], 6);

  // He hears nothing for ten seconds, and says it again: each one pays when it is back.
  std::string paid;
  // Notes the gems at the moment each message arrives. From 495 this must give 490 and then 485:
  // the price is taken before this listener is called, and once for each message.
  alba.engine().a.newMsgReceieved.connect(
      [&](std::string_view, FieldView) { paid += std::to_string(alba.gems()) + ' '; });
  for (int n = 0; n < 2; ++n) {
    EXPECT_TRUE(alba.engine().social.chat.send(chat::world, "hello?"));
    alba.engine().d.serverTime += 10'000;
  }
  EXPECT_TRUE(alba.soon([&] { return alba.gems() == 485; }));
  EXPECT_EQ(paid, "490 485 ");

  alba.engine().d.db["playerInfo"]["gem"] = 4;
  alba.hand.press("CtlChatUI/5");
  EXPECT_TRUE(alba.sees(alba.text("GemNotEnough")));
  server.type("time +23h");
  EXPECT_TRUE(alba.hand.waitFor(alba.text("BtnSend") + " (5)", 70)) << alba.hand.screen();
}

TEST_F(Chats, NobodyHasToWriteAgainWhatWasLost) {
  // His seconds are shorter than the server's: a heartbeat would set his clock back, and he would wait for longer.
  Talker alba(server, "Alba", [](StartOptions& options) { options.isClockFree = true; });
  auto said = [&] { return alba.engine().a.worldMsgReceived.Count(); };
  auto field = [&] { return alba.hand.find<CensoredField>().value(); };
  // Game time tells the cases apart: after 9.5 seconds without an echo the field is still empty,
  // and shortly afterwards the text is back with a toast. The 11 seconds after "one" are longer
  // than that, so they prove that an arrived message does not return.
  auto comesBack = [&](const std::string& words) {
    alba.hand.advance(9.5);
    EXPECT_EQ(field(), "") << "it is sent";
    EXPECT_TRUE(alba.toasts("MsgMissed"));
    EXPECT_EQ(field(), words);
  };
  // A failed ASSERT in here leaves only the lambda, so the test itself would go on with a line
  // that is still alive.
  auto loseLine = [&] {
    server.type("hush chat 600");
    alba.hand.pass(34);
    std::this_thread::sleep_for(std::chrono::milliseconds(100));
    alba.hand.pass(16);
    ASSERT_FALSE(alba.engine().a.isConnected());
  };
  auto findLine = [&] {
    server.type("hush chat 0");
    ASSERT_TRUE(alba.soon([&] { return alba.engine().a.isConnected(); }));
  };
  alba.write("one");
  ASSERT_TRUE(alba.soon([&] { return said() == 1; }));
  alba.hand.advance(11);
  EXPECT_EQ(field(), "") << "that has arrived";

  // The line has died, and nobody knows it yet.
  server.type("hush chat 600");
  // The < checks that the text comes back as it was typed and is not changed by the handling of
  // markup.
  alba.write("two <3");
  comesBack("two <3");
  loseLine();
  findLine();
  EXPECT_EQ(said(), 1);
  alba.hand.press("CtlChatUI/two <3");
  alba.hand.key(Key::enter);
  ASSERT_TRUE(alba.soon([&] { return said() == 2; }));

  // It has waited for a line: nobody is led to say it twice, and what he has written since then stays.
  for (const char* more : {"", "!"}) {
    loseLine();
    alba.write("three");
    comesBack("three");
    // The first round leaves the returned text alone, and the field is emptied when the message
    // arrives. The second adds "!", and the field keeps "three!", since that is no longer what was
    // sent.
    if (*more) {
      alba.hand.press("CtlChatUI/three");
      alba.hand.type(more);
    }
    const int before = said();
    findLine();
    ASSERT_TRUE(alba.soon([&] { return said() == before + 1; }));
    alba.hand.advance(0.1);
    EXPECT_EQ(field(), *more ? "three!" : "");
  }
}

TEST_F(Chats, TranslateEachTextOnceForHimWhoSeesIt) {
  std::atomic<int> asked = 0;
  WebServer web([&](const std::string& request) -> std::optional<std::string> {
    // Both addresses lead to this server, so the method tells the requests apart: a POST wants the
    // token and is not counted, the others are translations.
    if (request.starts_with("POST")) return "t0ken";
    ++asked;
    // The attribute makes the answer some 300 kB long and must not show up in the text, and the
    // escaped ampersand must be shown as a plain one.
    return "<string about=\"" + std::string(300'000, '.') + "\">good morning &amp; day</string>";
  });
  Talker cleo(server, "Cleo");
  EXPECT_FALSE(cleo.hand.sees(cleo.text("ShowOriginal"))) << "there is no translator";
  cleo.write("おはよう");
  Talker alba(server, "Alba", [&](StartOptions& options) {
    options.translationAddr = options.translationTokenAddr = web.address();
  });
  alba.platform.preferences.set("translationKey", alba.engine().localAccounts.passwords.protect("secret"));
  EXPECT_TRUE(alba.sees("CtlChatUI/good morning & day")) << alba.hand.screen();
  alba.press("ShowOriginal");
  EXPECT_TRUE(alba.sees("CtlChatUI/おはよう"));
  alba.press("ShowTranslation");
  cleo.write("おはよう");
  EXPECT_TRUE(alba.soon([&] { return alba.engine().a.worldMsgReceived.Count() == 2; }));
  alba.hand.advance(1);
  EXPECT_FALSE(alba.hand.sees("CtlChatUI/おはよう"));
  EXPECT_EQ(asked, 1);
}

// Nobody is connected here: what is free waits for a line and counts all the same.
TEST(ChatRules, SayWhatMayBeSent) {
  // One of five world messages is still free; after that one costs 3 with only 2 gems at hand. For
  // the nation nothing is free, but its price of 2 is just what he has.
  RulesGame game(R"({
    "playerInfo": {"gem": 2, "chatWorldSend": 4, "chatNationSend": 10, "nextFreeChatReset": 1800000000001},
    "gameSettings": {"maxFreeWorldChat": 5, "worldChatPrice": 3, "maxFreeNationChat": 10, "nationChatPrice": 2},
    "interact": {"ubid": "wall"}})");
  Chat& chat = game.i.social.chat;
  const std::string noLine = game.i.lng.getText("MsgServerNotAvailable") + '\n',
                    tooFast = noLine + game.i.lng.getText("MsgTooFast") + '\n';
  // The second text holds only spaces, a zero-width joiner and a variation selector: nothing
  // visible, so it is refused and uses up no free message.
  for (const char* nothing : {"", " \u200d\ufe0f "}) EXPECT_FALSE(chat.send(chat::world, nothing));
  EXPECT_EQ(chat.freeLeft(chat::world), 1);
  EXPECT_TRUE(chat.send(chat::world, "the last free one"));
  EXPECT_EQ(chat.price(chat::world), 3);
  EXPECT_TRUE(chat.whyNot(chat::world)) << "a gem is missing";
  EXPECT_FALSE(chat.whyNot(chat::nation)) << "he has exactly enough";
  game.toasts();
  EXPECT_FALSE(chat.send(chat::nation, "paid"));
  EXPECT_EQ(game.toasts(), noLine);
  for (int n = 0; n < 9; ++n) EXPECT_TRUE(chat.send(chat::map, "on the map"));

  EXPECT_FALSE(chat.send(chat::brotherhood, ""));
  game.toasts();
  for (int n = 0; n < 20; ++n) EXPECT_TRUE(chat.send(chat::brotherhood, "quick")) << n;
  game.toasts();
  EXPECT_FALSE(chat.send(chat::brotherhood, "too quick"));
  EXPECT_EQ(game.toasts(), tooFast);
  // The limit is twenty within a minute: after 59,999 ms another is still refused, after 60,000 it
  // passes. The same minute carries the clock past nextFreeChatReset, which makes all five world
  // messages free again.
  game.i.d.serverTime += 59'999;
  EXPECT_FALSE(chat.send(chat::brotherhood, "still"));
  game.i.d.serverTime += 1;
  EXPECT_TRUE(chat.send(chat::brotherhood, "again"));
  EXPECT_EQ(chat.freeLeft(chat::world), 5) << "another day";
  game.i.d.db["interact"]["ubid"] = "";
  EXPECT_FALSE(chat.isOpen(chat::brotherhood));
  EXPECT_TRUE(chat.isOpen(chat::nation));
}

}  // namespace
