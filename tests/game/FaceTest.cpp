// The game as a player sees it: the main screen, the settings, and what the server has to say to him.
#include "core/Goods.h"
#include "game/Menu.h"
#include "server/Mail.h"
#include "tests/shared/Audit.h"
#include "tests/shared/PlayedGame.h"
#include "ui/Badge.h"
#include "ui/CtlAudio.h"
#include "ui/EndScreen.h"

namespace {

// Plays the game against a test server in the same process and compares what the screen shows with
// what the game and the server hold. The tests begin with play, which starts a game on the device
// folder; a second play after quit therefore continues with what the first has left there. Changes
// made by change go into the data of the running game, and those typed to the server or made in
// its realm reach the player through the game's own traffic. The fixture's sees waits up to five
// seconds, while hand.sees looks at the screen as it is now.
struct Face : testing::Test {
  TestServer server;
  TestFolder device;
  std::unique_ptr<PlayedGame> game;

  // As whoever has played on this device; else as the player with this name, or as a guest.
  void play(std::string_view lng = "EN", std::string_view name = "grown") {
    // The old game has to be gone before the new one opens the same folder. Assigning alone would
    // build the new one while the old one still lives.
    game.reset();
    game = std::make_unique<PlayedGame>(server, device.path, [&](StartOptions& options) {
      options.lng = lng;
      options.heartbeatInterval = 2;
    });
    if (!std::filesystem::exists(device.path / "auth.db")) {
      ASSERT_TRUE(game->reachesStart());
      name.empty() ? game->press("BtnTry") : game->logIn(name, name);
    }
    ASSERT_TRUE(game->reachesMain()) << game->hand.screen();
  }
  void change(const std::function<void(Field player)>& what) {
    what(game->engine().d.db);
    game->engine().d.syncLocalDB();
  }
  bool sees(std::string_view words) { return game->hand.waitFor(words, 5); }
  Value held(const Good& good) { return game->engine().goods.held(good); }
};

TEST_F(Face, ACounterTellsMoreWhileAFingerRestsOnIt) {
  play("EN", "");
  auto& hand = game->hand;
  // The counters are found through the text of one of them, which only a new guest is sure to
  // show. That is why this test plays without a name.
  Node& counters = *hand.seek("500")->parent()->parent();
  Point material = counters.children()[1]->rect().centre();
  auto touch = [&](InputEvent::Kind kind) {
    hand.advance(0.3);  // what has just opened takes no press
    hand.send({.kind = kind, .at = material});
  };
  touch(InputEvent::press);
  EXPECT_TRUE(hand.sees("+6,000/h")) << hand.screen();
  EXPECT_NE(hand.screen().find("/50,000"), std::string::npos);
  touch(InputEvent::release);
  EXPECT_FALSE(hand.sees("+6,000/h"));

  game->press("Setting");
  touch(InputEvent::press);
  EXPECT_FALSE(hand.sees("+6,000/h")) << "a panel is open";
  touch(InputEvent::release);
  hand.key(Key::escape);
  EXPECT_FALSE(hand.find<UIEngine>().activePopupUI()) << "the back key closes it,";
  hand.key(Key::escape);
  EXPECT_TRUE(hand.sees(game->text("QuitGamePromo"))) << "and then asks";
}

TEST_F(Face, TheButtonsMakeWayForTheBarOfABuilding) {
  play("EN", "");
  auto& hand = game->hand;
  // Both are looked up while they can be seen. The references then serve to ask about them when
  // they are hidden.
  Node& settings = *hand.seek(game->text("Setting"));
  Node& name = *hand.seek(game->text("BtnRegister"));
  hand.press("Palace Lv. 1");
  hand.advance(0.1);
  EXPECT_FALSE(settings.shown() || name.shown()) << hand.screen();
  hand.key(Key::escape);
  hand.advance(0.1);
  EXPECT_TRUE(settings.shown() && name.shown());
}

// There is no room for another one: who adds it has to let them scroll, or to take one away.
TEST_F(Face, TheNarrowestStageHasRoomForEveryButton) {
  play();
  game->platform.window->resize(960, 640);
  game->engine().d.db["buildings"]["palaceLv"] = 10;
  game->hand.advance(0.1);
  const Node& menu = game->hand.find<Menu>();
  // Makes sure that the window really gives the least width, else the test would prove nothing
  // about the narrowest stage.
  ASSERT_EQ(game->platform.game().rect().w, Canvas::least.w);
  for (const Node* button : menu.children()) {
    EXPECT_TRUE(button->shown()) << button->caption();
    for (const Node* other : menu.children())
      EXPECT_TRUE(other == button || other->rect().common(button->rect()).empty())
          << button->caption() << " lies over " << other->caption();
  }
}

TEST_F(Face, ABattleThatIsOverRunsNoLonger) {
  play();
  Field battles = game->engine().d.db["battles"];
  battles["matchBattling"] = true;
  // The end lies exactly one hour ahead of the server's time, so moving the server's clock by an
  // hour is enough to reach it.
  battles["matchBattlingUntil"] = game->engine().d.serverTime + kHour;
  game->hand.advance(0.1);
  EXPECT_FALSE(game->hand.sees(game->text("NoBattle")));
  server.type("time +1h");
  EXPECT_TRUE(sees(game->text("NoBattle")));
}

TEST_F(Face, APlayerChoosesHisLanguageAndSilence) {
  play();
  game->press("Setting");
  game->press("Set");
  EXPECT_FALSE(game->hand.waitFor(game->text("LngChanged"), 0.5)) << "nothing is chosen";
  game->hand.press("Français");
  game->press("Set");
  EXPECT_TRUE(sees(game->text("LngChanged")));
  game->press("Other");
  game->hand.press("musicOff");
  EXPECT_TRUE(game->quit());
  // This asks for EN again, and yet the game comes up in French: what is stored for the player
  // outweighs the start option.
  play();
  EXPECT_TRUE(game->hand.sees("Réglages")) << game->hand.screen();
  EXPECT_TRUE(game->hand.find<CtlAudio>().muted());
  EXPECT_TRUE(game->quit());
  game.reset();
  // With no language in the options, the name can only come from what the device remembers, before
  // anybody has signed in.
  PlayedGame again(server, device.path, [](StartOptions& options) { options.lng = ""; });
  EXPECT_EQ(again.engine().lng.lngName(), "FR") << "from the first text on";
}

TEST_F(Face, ThePictureMayCostLess) {
  play();
  game->press("Setting");
  game->press("Other");
  auto level = [&] { return game->platform.preferences.number("QualityLevel", -1); };
  EXPECT_EQ(level(), 5);
  auto& slider = game->hand.find<Slider>();
  // The slider has six steps, so level 5 stands at 5/6, about 0.83.
  EXPECT_NEAR(slider.value(), 5 / 6., 0.01);
  game->hand.drag(slider, {-slider.rect().w * 0.3f, 0});
  // The level is the slider's place times six, rounded up: at 0.53 that is 3.18, so level 4. The
  // place is read back from the slider because the drag need not land on a round value.
  EXPECT_EQ(level(), std::ceil(slider.value() * 6));
  EXPECT_TRUE(game->hand.sees("Picture quality " + std::to_string(level())));
  int64_t chosen = level();
  EXPECT_LT(chosen, 5);
  EXPECT_TRUE(game->quit());
  play();
  EXPECT_EQ(game->platform.device.quality, chosen);
}

TEST_F(Face, AnAnnouncementIsShownOnceToThoseForWhomItIs) {
  // The server gets its own copy of the tables, as settings.json is overwritten below and the
  // shared data must stay as it is.
  server.options.tables = device / "tables";
  std::filesystem::copy(PALISADE_ROOT "/server/data", server.options.tables,
                        std::filesystem::copy_options::recursive);
  server.stop();
  server.start();
  std::ofstream(server.options.tables / "settings.json")
      << R"({"lowestClientVersion": "1.0.0", "globalSettings":
      {"globalStatus": true, "announcement": {"announcementVersion": 2, "announcementValid": 4102444800000,
       "clientLngs": ["EN"], "announcementMsgEN": "The gates\nare open"}}})";
  play();
  EXPECT_TRUE(sees("The gates\nare open")) << game->hand.screen();
  game->press("Sure");
  EXPECT_TRUE(game->quit());
  play();
  EXPECT_FALSE(game->hand.waitFor("The gates\nare open", 3));

  // Version 1 makes announcement 2 new to him again, but FR is not among its languages. It stays
  // hidden and is still marked as seen, so a later change of language does not bring it up.
  change([](Field player) {
    player["playerInfo"]["announcementVersion"] = 1;
    player["playerInfo"]["preferLng"] = "FR";
  });
  EXPECT_TRUE(game->quit());
  play();
  EXPECT_FALSE(game->hand.waitFor("The gates\nare open", 3));
  EXPECT_EQ(game->player()["announcementVersion"], 2) << "it is no longer new";
}

TEST_F(Face, AClosedServerEndsTheGameAndNothingIsLost) {
  play();
  // The gems are changed right before the server closes. Finding 777 after the restart shows that
  // the last change has survived the closing.
  change([](Field player) { player["playerInfo"]["gem"] = 777; });
  server.type("closed on");
  EXPECT_TRUE(game->hand.waitUntil([&] { return game->hand.seek<EndScreen>(); }));
  EXPECT_TRUE(game->hand.sees("The server is closed for maintenance. It opens again in about 3 hours."));
  EXPECT_TRUE(game->hand.waitUntil([&] { return game->platform.device.quitting(); }));
  server.type("closed off");
  play();
  EXPECT_EQ(game->player()["gem"], 777);
}

TEST_F(Face, ThoseWhoAreRedirectedAreLedToTheOtherGame) {
  play();
  auto setRedirect = [&](const char* to) {
    change([&](Field player) { player["gameSettings"]["googlePlayRevControl"]["ZUV"]["redirect"] = to; });
    game->hand.advance(0.2);
  };
  // In an identifier # stands for a dot, as the address below shows. The & would add a second
  // parameter to that address, so such a value must not redirect anybody.
  setRedirect("com#example&id=other");
  EXPECT_FALSE(game->hand.seek<EndScreen>()) << "that is no identifier";
  // The number serves as a mark: once the server's record holds 777, the last state of this game
  // has arrived there.
  change([](Field player) { player["playerInfo"]["gem"] = 777; });
  setRedirect("com#example#next");
  EXPECT_TRUE(game->hand.sees(game->text("RedirectMessage")));
  EXPECT_EQ(Audit(game->hand.find<EndScreen>()).faults(), "");
  std::string uuid = game->player()["uuid"].str();
  auto isTold = [&] {
    return server.with(
        [&](Realm& realm) { return realm.store.read(record::player, uuid)["playerInfo"]["gem"] == 777; });
  };
  EXPECT_TRUE(game->hand.waitUntil(isTold)) << "the other game starts from there";
  // Requests under way get three seconds to end. After that the server's log must not grow for ten
  // seconds, or this game could write over what the other one does.
  game->hand.advance(3);
  size_t requests = server.log.lines().size();
  game->hand.advance(10);
  EXPECT_EQ(server.log.lines().size(), requests) << "this one keeps out of its way";
  std::string address;
  // Catches the address instead of opening it, so that it can be compared.
  game->platform.device.browse = [&](const std::string& to) { address = to; };
  game->press("DownloadBtn");
  EXPECT_EQ(address, "market://details?id=com.example.next");
  EXPECT_TRUE(game->hand.waitUntil([&] { return game->platform.device.quitting(); }));
  game.reset();
  PlayedGame again(server, device.path);
  EXPECT_TRUE(again.hand.waitFor(again.text("UninstallMsg"))) << again.hand.screen();
}

TEST_F(Face, WhoHelpsWithTheTranslationIsThankedOnce) {
  play("DE");
  // The rewards are measured against what he held before. Time sand is only given a lower bound,
  // the other two must fit exactly.
  Value experience = held(good::exp), gems = held(good::gem), timeSand = held(good::timeSand);
  game->press("BtnBattle");
  ASSERT_TRUE(sees(game->text("HelpTranslation"))) << game->hand.screen();
  game->press("NextBtn");
  for (const char* key : {"Quote4", "Quote9", "Quote11"}) {
    EXPECT_TRUE(game->hand.sees(game->engine().lng.getENText(key))) << key;
    EXPECT_TRUE(game->hand.sees(game->text(key)));
    EXPECT_EQ(Audit(*game->hand.find<UIEngine>().activePopupUI()).faults(), "");
    game->press("InputTranslationHint");
    // Double quotes come out as single ones in the server's store, which the last check of this
    // test reads.
    game->hand.type("Besser \"so\"");
    game->press("NextBtn");
  }
  EXPECT_TRUE(game->hand.sees(game->text("TranslationThanks")));
  game->hand.key(Key::escape);
  EXPECT_EQ(held(good::exp), experience + 100);
  EXPECT_GE(held(good::timeSand), timeSand + 1000);
  EXPECT_EQ(held(good::gem), gems + 50);
  EXPECT_FALSE(game->hand.find<UIEngine>().activePopupUI());
  game->hand.advance(1);
  game->press("BtnBattle");
  EXPECT_TRUE(sees(game->text("MatchBattle"))) << "he is asked once";
  std::string uuid = game->player()["uuid"].str();
  server.with([&](Realm& realm) {
    for (const char* key : {"Quote4", "Quote9", "Quote11"})
      EXPECT_EQ(realm.store.read("translations")["DE"][key][uuid].text(), "Besser 'so'");
  });
}

TEST_F(Face, ATrackOfTheServerIsFetchedOnce) {
  // Counts in the server's log how often the track was sent, for the game itself cannot tell a
  // fetched file from a kept one.
  auto fetched = [&] {
    return std::ranges::count_if(server.log.lines(), [](const Log::Line& line) {
      return line.text.find("getFile dawnmp3  success") != std::string::npos;
    });
  };
  // Both rounds use the same device folder. The second finds the file of the first there, so the
  // count stays at 1.
  for (int round = 0; round < 2; ++round) {
    play();
    std::string clip = std::filesystem::absolute(device.path / "dawnmp3.bytes");
    EXPECT_TRUE(
        game->hand.waitUntil([&] { return game->platform.sound.state(clip) == Sound::State::ready; }));
    EXPECT_TRUE(game->quit());
  }
  EXPECT_EQ(fetched(), 1);
}

TEST_F(Face, WhatIsSaidToTheWorldWaitsForABroadcast) {
  play();
  game->engine().shell.broadcast("The walls stand", "walls", 1);
  EXPECT_TRUE(sees("The walls stand"));
  server.type("say World Hello");
  // The words must not show within three seconds, while the broadcast still runs. They come after
  // it and replace it.
  EXPECT_FALSE(game->hand.waitFor("Hello", 3));
  EXPECT_TRUE(game->hand.waitFor("Hello"));
  EXPECT_FALSE(game->hand.sees("The walls stand"));
  game->hand.advance(2.6);
  EXPECT_FALSE(game->hand.sees("Hello"));
}

TEST_F(Face, NewMailLightsTheButtonThatLeadsToIt) {
  play("EN", "");
  auto dot = [&] { return game->hand.sees("!"); };
  EXPECT_FALSE(dot());
  std::string uuid = game->player()["uuid"].str();
  // The message is put in on the server's side, so the game learns of it only through its traffic,
  // and the test has to wait for the mark.
  server.with([&](Realm& realm) { sendMessage(realm, uuid, {{"msgType", "BroJoined"}}); });
  EXPECT_TRUE(game->hand.waitUntil(dot));
  game->press("BtnMsg");
  game->hand.key(Key::escape);
  game->hand.advance(0.1);
  EXPECT_FALSE(dot());
}

}  // namespace
