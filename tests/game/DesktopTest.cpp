// The game in a real window, on a desktop of its own: mouse and keys reach it through the system, as a player's do.
// What only a window does is seen here.
#include "city/City.h"
#include "tests/shared/PlayedGame.h"
#include "tests/shared/Program.h"
#include "worldmap/RTSMap.h"

static bool aWindowWasOpen = false;

// What SDL and the driver of the graphics card keep to the end is not the game's. The driver's threads may still be
// ending when leaks are searched for, and the search can crash on them.
extern "C" int __lsan_is_turned_off() { return aWindowWasOpen; }

namespace {

// A display that nobody sees, with a manager of windows.
class Desktop {
 public:
  Desktop() {
    std::string number = screen_.line();
    if (number.empty()) throw std::runtime_error("There is no display: is xvfb installed?");
    number.pop_back();
    ::setenv("DISPLAY", (":" + number).c_str(), 1);
    for (const char* other : {"WAYLAND_DISPLAY", "SDL_VIDEODRIVER"}) ::unsetenv(other);
    manager_.emplace(std::vector<std::string>{"--sm-disable", "--startup", "echo ready"}, "/dev/null",
                     std::nullopt, "openbox");
    manager_->line();  // who opens a window before that waits for ever
  }

  // Mouse and keys, in the words of `xdotool`.
  static void act(const std::string& what) {
    if (std::system(("timeout 60 xdotool " + what + " >/dev/null").c_str()) != 0)
      ADD_FAILURE() << "xdotool " << what;
  }
  static void waitForWindow() {
    act("search --sync --onlyvisible --name '^Palisade$' windowactivate --sync");
  }
  static void close() { act("key alt+F4"); }

 private:
  Program screen_{
      {"-displayfd", "1", "-screen", "0", "1600x1100x24", "-nolisten", "tcp"}, "/dev/null", {}, "Xvfb"};
  std::optional<Program> manager_;
};

struct InAWindow : testing::Test {
  InAWindow() { aWindowWasOpen = true; }

  Desktop desktop;
  TestServer server;
  TestFolder device;
};

class PlayerAtTheWindow : public PlayedGame {
 public:
  PlayerAtTheWindow(TestServer& server, const TestFolder& device)
      : PlayedGame(server, device.path, {}, false) {
    hand.advance(0.5);
  }

  void click(std::string_view words) {
    ASSERT_TRUE(hand.waitUntil([&] { return canPress(words); })) << words << '\n' << hand.screen();
    click(*hand.seek(onScreen(words)));
  }
  void click(const Node& node) {
    hand.advance(0.5);  // nobody presses what has just opened
    const Point at = node.rect().centre() * (platform.window->size().w / platform.stage().w);
    const std::string place = std::to_string(std::lround(at.x)) + ' ' + std::to_string(std::lround(at.y));
    Desktop::act("search --name '^Palisade$' mousemove --window %1 " + place + " click 1");
  }
  // What he has done takes the system a moment.
  bool comes(const std::function<bool()>& condition) { return soon(condition, 60); }
  bool comes(std::string_view words) {
    return comes([&] { return hand.sees(onScreen(words)); });
  }
};

TEST_F(InAWindow, AllIsPlayedByMouseAndKeys) {
  PlayerAtTheWindow player(server, device);
  ASSERT_TRUE(player.platform.window->visible());
  Desktop::waitForWindow();
  ASSERT_TRUE(player.reachesStart());
  player.click("BtnLogin");
  ASSERT_TRUE(player.comes([&] { return player.platform.pointer.editing() != nullptr; }));
  Desktop::act("type grown");
  Desktop::act("key Tab");
  Desktop::act("type grown");
  ASSERT_TRUE(player.comes("*****")) << player.hand.screen();
  Desktop::act("key Return");
  ASSERT_TRUE(player.comes("Menu")) << player.hand.screen();

  player.click(player.engine().city.find(kind::palace).title());
  ASSERT_TRUE(player.comes("CtlBuildingPopupButtons")) << player.hand.screen();
  Desktop::act("key Escape");
  player.click("Menu/BtnBattle");
  ASSERT_TRUE(player.comes("CtlBattleEntranceUI")) << player.hand.screen();
  player.click("CtlBattleEntranceUI/ArenaList");
  ASSERT_TRUE(player.comes("RTSArenaList/WorldArena")) << player.hand.screen();
  player.click("RTSArenaList/Join");
  player.click("RTSJoinConfirmUI/Join");
  ASSERT_TRUE(player.comes("RTSQuit")) << player.hand.screen();
  player.hand.advance(2);  // the map is painted, with all its places
  player.click("RTSQuit");
  ASSERT_TRUE(player.comes("Menu")) << player.hand.screen();

  Desktop::close();
  EXPECT_TRUE(player.comes([&] { return player.platform.device.quitting(); })) << player.hand.screen();
}

TEST_F(InAWindow, ComingBackFromAnotherOneByAButtonPressesIt) {
  PlayerAtTheWindow player(server, device);
  Desktop::waitForWindow();
  ASSERT_TRUE(player.reachesStart());
  Canvas canvas(player.platform.fonts, player.platform.pictures);
  Window other({.title = "Other", .width = 480, .height = 320}, canvas);
  Desktop::act("search --sync --onlyvisible --name '^Other$' windowmove 0 0 windowactivate --sync");
  ASSERT_TRUE(player.comes([&] { return !player.platform.device.focused(); }));
  player.click("BtnLogin");
  EXPECT_TRUE(player.comes("CtlLoginUI")) << player.hand.screen();
}

// As `./play` starts it. It asks the server from its first screen on, and hears a key once its window has come to the
// front.
TEST_F(InAWindow, TheProgramEndsWithIt) {
  ::setenv("ASAN_OPTIONS", "detect_leaks=0", 1);
  std::ofstream(device / "key.xml") << server.with([](Realm& realm) { return realm.key.xml(); });
  Program game({"--port", std::to_string(server.options.port), "--server-key", device / "key.xml", "--data",
                device / "data"},
               "", {}, "palisade");
  for (int seconds = 0; seconds < 60 && game.runs(); ++seconds) {
    if (!server.log.lines().empty()) Desktop::close();
    std::this_thread::sleep_for(std::chrono::seconds(1));
  }
  ASSERT_FALSE(game.runs());
  EXPECT_EQ(game.end(), 0);
}

}  // namespace
