// A player's device in a test: the real game against a real server, played by a hand.
#pragma once

#include "core/Accounts.h"
#include "engine/Hand.h"
#include "game/CtlNormal.h"
#include "game/Game.h"
#include "signin/CtlStartUI.h"
#include "tests/shared/TestPlatform.h"
#include "tests/shared/TestServer.h"

class PlayedGame {
 public:
  PlayedGame(TestServer& server, const std::filesystem::path& data,
             const std::function<void(Settings&)>& change = {})
      : settings(settingsFor(server)), platform(testOptions(data)), hand(platform) {
    if (change) change(settings);
    platform.play<Game>(std::cref(settings));
  }

  Settings settings;
  Platform platform;
  Hand hand;

  DataEngine& engine() { return static_cast<Game&>(platform.game()).engine(); }
  FieldView player() { return engine().d.db["playerInfo"]; }
  std::string text(std::string_view key) { return engine().lng.getText(key); }

  bool reachesStart() {
    return hand.waitUntil([this] { return hand.seek<CtlStartUI>(); });
  }
  bool reachesMain() {
    return hand.waitUntil([this] { return hand.seek<CtlNormal>() && !engine().shell.waiting(); }) &&
           (hand.advance(0.1), true);
  }
  // The quick ways in, for tests of what comes after. True once the main screen is there.
  bool signIn(RoutineOf<bool> (*how)(Accounts&)) {
    if (!reachesStart()) return false;
    platform.game().start([this, how]() -> Routine { std::ignore = co_await how(engine().accounts); });
    return reachesMain();
  }
  bool tryAsGuest() {
    if (!reachesStart()) return false;
    press("BtnTry");
    return reachesMain();
  }
  // Presses it by its text key, once it can be pressed.
  void press(std::string_view key) {
    std::string words = text(key);
    hand.waitUntil([&] {
      Node* node = hand.seek(words);
      return node && hand.whyNot(*node).empty();
    });
    hand.press(words);
  }
  // In the settings.
  void pressAccount(std::string_view key) {
    press("Setting");
    press("Other");
    press(key);
  }
  void logIn(std::string_view name, std::string_view password) {
    platform.game().start([this, name = std::string(name), password = std::string(password)]() -> Routine {
      std::ignore = co_await engine().accounts.login(name, password);
    });
  }
  // True: it ended by itself.
  bool quit() {
    hand.advance(0.1);
    if (hand.find<UIEngine>().activePopupUI()) hand.key(Key::escape);
    hand.key(Key::escape);
    press("Sure");
    return hand.waitUntil([this] { return platform.device.quitting(); });
  }

 private:
  static Settings settingsFor(TestServer& server) {
    Settings settings;
    settings.lng = "EN";
    settings.link.gatewayPort = server.options.port;
    settings.link.serverKey = server.with([](Realm& realm) { return realm.key.xml(); });
    return settings;
  }
};

// Who plays in most tests.
inline RoutineOf<bool> annRegisters(Accounts& accounts) {
  return accounts.registerAccount({.username = "Ann", .password = "correct horse", .nation = "FR"});
}
inline RoutineOf<bool> annLogsIn(Accounts& accounts) { return accounts.login("Ann", "correct horse"); }

// One player with two devices, whose game reports to the server every two seconds.
struct TwoDevices : testing::Test {
  TestServer server;
  TestFolder device, other;
  std::unique_ptr<PlayedGame> game;

  void open(const TestFolder& folder) {
    game.reset();  // without a farewell
    game = std::make_unique<PlayedGame>(server, folder.path, [](Settings& s) { s.heartbeatInterval = 2; });
  }
  void signIn(RoutineOf<bool> (*how)(Accounts&)) { ASSERT_TRUE(game->signIn(how)) << game->hand.screen(); }
};
