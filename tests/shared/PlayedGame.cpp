#include "tests/shared/PlayedGame.h"

#include "game/CtlNormal.h"
#include "game/Game.h"
#include "signin/CtlStartUI.h"

namespace {

StartOptions optionsFor(TestServer& server) {
  StartOptions options;
  options.lng = "EN";
  options.link.gatewayPort = server.options.port;
  options.link.serverKey = server.with([](Realm& realm) { return realm.key.xml(); });
  return options;
}

}  // namespace

PlayedGame::PlayedGame(TestServer& server, const std::filesystem::path& data,
                       const std::function<void(StartOptions&)>& change)
    : options(optionsFor(server)), platform(testOptions(data)), hand(platform) {
  if (change) change(options);
  platform.play<Game>(std::cref(options));
}

DataEngine& PlayedGame::engine() { return static_cast<Game&>(platform.game()).engine(); }

bool PlayedGame::reachesStart() {
  return hand.waitUntil([this] { return hand.seek<CtlStartUI>(); });
}

bool PlayedGame::reachesMain() {
  return hand.waitUntil([this] { return hand.seek<CtlNormal>() && !engine().shell.waiting(); }) &&
         (hand.advance(0.1), true);
}

bool PlayedGame::signIn(RoutineOf<bool> (*how)(Accounts&)) {
  if (!reachesStart()) return false;
  platform.game().start([this, how]() -> Routine { std::ignore = co_await how(engine().accounts); });
  return reachesMain();
}

bool PlayedGame::tryAsGuest() {
  if (!reachesStart()) return false;
  press("BtnTry");
  return reachesMain();
}

void PlayedGame::press(std::string_view key) {
  std::string words = text(key);
  hand.waitUntil([&] {
    Node* node = hand.seek(words);
    return node && hand.whyNot(*node).empty();
  });
  hand.press(words);
}

void PlayedGame::pressAccount(std::string_view key) {
  press("Setting");
  press("Other");
  press(key);
}

void PlayedGame::logIn(std::string_view name, std::string_view password) {
  platform.game().start([this, name = std::string(name), password = std::string(password)]() -> Routine {
    std::ignore = co_await engine().accounts.login(name, password);
  });
}

bool PlayedGame::quit() {
  hand.advance(0.1);
  // First goes what lies over the main screen.
  for (int n = 0; n < 5 && !hand.sees(text("QuitGamePromo")); ++n) {
    hand.key(Key::escape);
    hand.advance(0.1);
  }
  press("Sure");
  return hand.waitUntil([this] { return platform.device.quitting(); });
}

RoutineOf<bool> annRegisters(Accounts& accounts) {
  return accounts.registerAccount({.username = "Ann", .password = "correct horse", .nation = "FR"});
}
RoutineOf<bool> annLogsIn(Accounts& accounts) { return accounts.login("Ann", "correct horse"); }
RoutineOf<bool> grownLogsIn(Accounts& accounts) { return accounts.login("grown", "grown"); }

void TwoDevices::open(const TestFolder& folder) {
  game.reset();  // without a farewell
  game = std::make_unique<PlayedGame>(server, folder.path, [](StartOptions& s) { s.heartbeatInterval = 2; });
}

void TwoDevices::signIn(RoutineOf<bool> (*how)(Accounts&)) {
  ASSERT_TRUE(game->signIn(how)) << game->hand.screen();
}
