/*
 * Plays the real game through its screen. The constructor fills the options from the server, ties
 * the server's time to this hand's frames and starts the game; the ways in then wait until a
 * screen is there. After that, tests press, type and read by the words on the screen, and call
 * settle() before they look at what the server has stored. The games of a test also stand in one
 * shared list, by which soon() moves them on together.
 */
#include "tests/shared/PlayedGame.h"

#include "core/Path.h"
#include "game/CtlNormal.h"
#include "game/Game.h"
#include "signin/CtlStartUI.h"
#include "ui/AmountPicker.h"

namespace {

StartOptions optionsFor(TestServer& server) {
  StartOptions options;
  options.lng = "EN";
  options.link.gatewayPort = server.options.port;
  options.link.serverKey = server.with([](Realm& realm) { return realm.key.xml(); });
  return options;
}

// Holds the games without owning them: they enter in the constructor and leave in the destructor,
// so soon() never meets one that is gone. There is no lock, so games are made, played and
// destroyed on one thread.
std::vector<PlayedGame*>& allGames() {
  static std::vector<PlayedGame*> all;
  return all;
}

}  // namespace

PlayedGame::PlayedGame(TestServer& server, const std::filesystem::path& data,
                       const std::function<void(StartOptions&)>& change, bool isHidden)
    : options(optionsFor(server)), platform(testOptions(data, isHidden)), hand(platform) {
  // Runs after the defaults are set and before the game starts, so a test can replace any of them,
  // the server's port too.
  if (change) change(options);
  server.time.follow(hand);
  if (isHidden) platform.window->resize(1920, 1080);  // as most players have it
  // The game gets a reference to the member, not a copy. `options` is declared before `platform`
  // and therefore outlives it.
  platform.play<Game>(std::cref(options));
  allGames().push_back(this);
}

PlayedGame::~PlayedGame() { std::erase(allGames(), this); }

DataEngine& PlayedGame::engine() { return static_cast<Game&>(platform.game()).engine(); }

Value PlayedGame::at(std::string_view path) { return fieldAt(FieldView(engine().d.db), path).GetNumber(); }

bool PlayedGame::reachesStart() {
  return hand.waitUntil([this] { return hand.seek<CtlStartUI>(); });
}

bool PlayedGame::reachesMain() {
  // The comma lets the game run on a little once the main screen is there, and still returns true.
  // If the wait fails, no time is added.
  return hand.waitUntil([this] { return hand.seek<CtlNormal>() && !engine().shell.waiting(); }) &&
         (hand.advance(0.1), true);
}

bool PlayedGame::signIn(const WayIn& how) {
  if (!reachesStart()) return false;
  // What the way in returns is dropped: success means that the main screen appears, so a refused
  // login shows as a wait that ran out.
  platform.game().start([this, how]() -> Routine { std::ignore = co_await how(engine().accounts); });
  return reachesMain();
}

bool PlayedGame::tryAsGuest() {
  if (!reachesStart()) return false;
  press("BtnTry");
  return reachesMain();
}

void PlayedGame::pressAccount(std::string_view key) {
  press("Setting");
  press("Other");
  press(key);
}

void PlayedGame::logIn(std::string_view name, std::string_view password) {
  // The words are copied because the routine may go on after this method has returned and the
  // caller's text is gone. Nothing is waited for, so a test can also look for a refusal.
  platform.game().start([this, name = std::string(name), password = std::string(password)]() -> Routine {
    std::ignore = co_await engine().accounts.login(name, password);
  });
}

bool PlayedGame::quit() {
  hand.advance(0.1);
  // First goes what lies over the main screen.
  for (int n = 0; n < 5 && !hand.sees(text("QuitGamePromo")); ++n) {
    // With two popups open, the first two presses close them and the third brings the question.
    // The limit of five keeps a popup that won't close from holding the test forever.
    hand.key(Key::escape);
    hand.advance(0.1);
  }
  press("Sure");
  return hand.waitUntil([this] { return platform.device.quitting(); });
}

std::string PlayedGame::onScreen(std::string_view words) {
  // "Menu/BtnBattle" gives 5, so "Menu/" is kept and only "BtnBattle" is looked up. Without a
  // slash, npos + 1 wraps round to 0 and the whole is the key. Words that are no key stay as they
  // are.
  size_t last = words.rfind('/') + 1;
  std::string_view key = words.substr(last);
  return std::string(words.substr(0, last)) + (engine().lng.hasText(key) ? text(key) : std::string(key));
}

bool PlayedGame::canPress(std::string_view words) {
  const Node* node = hand.seek(onScreen(words));
  const std::string why = node ? hand.whyNot(*node) : "not shown";
  // What is merely out of view in a list counts as ready. The text is compared with whyNot()'s
  // own, so both must change together.
  return why.empty() || why == "scrolled out of view";
}

void PlayedGame::press(std::string_view words) {
  // The failure doesn't end the test.
  if (!hand.waitUntil([&] { return canPress(words); })) ADD_FAILURE() << hand.screen();
  hand.press(onScreen(words));  // or says why not
}

void PlayedGame::type(const AmountPicker& picker, std::string_view number) {
  // The picker's last child is the one that takes the number. Selecting all first makes the typed
  // number replace the old one: 5 over 12 gives 5, not 125.
  hand.press(*picker.children().back());
  hand.key(Key::selectAll);
  hand.type(number);
  hand.key(Key::enter);
  hand.advance(0.1);
}

// Needs popups that Escape can close, for it goes on until none is active.
void PlayedGame::close() {
  while (hand.find<UIEngine>().activePopupUI()) hand.key(Key::escape);
}

testing::AssertionResult PlayedGame::reads(std::string_view words) {
  const std::string wanted = onScreen(words);
  auto isThere = [&] { return hand.sees(wanted) || hand.screen().find(wanted) != std::string::npos; };
  if (hand.waitUntil(isThere, 15)) return testing::AssertionSuccess() << wanted;
  return testing::AssertionFailure() << wanted << " is not on the screen:\n" << hand.screen();
}

void PlayedGame::settle() {
  // Longer than one interval, so that a heartbeat falls into it: 2.2 seconds for an interval of 2.
  // The half second further down lets work that follows from it begin, which is why idleness is
  // awaited twice.
  hand.advance(options.heartbeatInterval + 0.2);
  hand.waitUntil([this] { return engine().d.timer < 1 && platform.idle(); });
  hand.advance(0.5);
  hand.waitUntil([this] { return platform.idle(); });
}

bool PlayedGame::soon(const std::function<bool()>& condition, double seconds) {
  for (double passed = 0; passed < seconds && !condition(); passed += Platform::step) {
    for (PlayedGame* game : allGames()) game->hand.advance(Platform::step);
    // `passed` counts the games' time, which runs faster than the machine's; this pause gives the
    // server's threads and the sockets real time to deliver.
    std::this_thread::sleep_for(std::chrono::milliseconds(3));
  }
  return condition();
}

RoutineOf<bool> annRegisters(Accounts& accounts) {
  return accounts.registerAccount({.username = "Ann", .password = "correct horse", .nation = "FR"});
}
// Name and password must stay those of annRegisters(), which has to come first on a new server.
RoutineOf<bool> annLogsIn(Accounts& accounts) { return accounts.login("Ann", "correct horse"); }
RoutineOf<bool> grownLogsIn(Accounts& accounts) { return accounts.login("grown", "grown"); }
// The strings are copied into the function, so it can be kept and called later.
WayIn logsIn(std::string name, std::string password) {
  return [=](Accounts& accounts) { return accounts.login(name, password); };
}

// Without a way in, it waits for the main screen only, so the device's folder must hold an earlier
// player.
PlayerByHand::PlayerByHand(TestServer& server, const TestFolder& device, const WayIn& how, double heartbeats)
    : PlayedGame(server, device.path,
                 [=](StartOptions& options) { options.heartbeatInterval = heartbeats; }) {
  EXPECT_TRUE(how ? signIn(how) : reachesMain()) << hand.screen();
}

void TwoDevices::open(const TestFolder& folder) {
  // The old game has to be gone before the next is made; otherwise both would be alive at once,
  // perhaps on the same folder.
  game.reset();  // without a farewell
  game = std::make_unique<PlayedGame>(server, folder.path, [](StartOptions& s) { s.heartbeatInterval = 2; });
}

// A failed ASSERT leaves only this method, so the test itself goes on after it.
void TwoDevices::signIn(const WayIn& how) { ASSERT_TRUE(game->signIn(how)) << game->hand.screen(); }
