// A player's device in a test: the real game against a real server, played by a hand.
#pragma once

#include "core/Accounts.h"
#include "core/StartOptions.h"
#include "engine/Hand.h"
#include "storage/Database.h"
#include "storage/LngManager.h"
#include "tests/shared/TestPlatform.h"
#include "tests/shared/TestServer.h"
#include "ui/UIEngine.h"

class AmountPicker;

using WayIn = std::function<RoutineOf<bool>(Accounts&)>;

// Words are those on the screen, or the key of their text: "Menu/BtnBattle" is the menu's button "Battle".
class PlayedGame {
 public:
  PlayedGame(TestServer& server, const std::filesystem::path& data,
             const std::function<void(StartOptions&)>& change = {}, bool isHidden = true);
  ~PlayedGame();
  PlayedGame(const PlayedGame&) = delete;

  StartOptions options;
  GamePlatform platform;
  Hand hand;

  DataEngine& engine();
  FieldView player() { return engine().d.db["playerInfo"]; }
  Value at(std::string_view path);  // "playerInfo.money.curPoints"
  std::string text(std::string_view key) { return engine().lng.getText(key); }

  // --- The way in and out
  bool reachesStart();
  bool reachesMain();
  // The quick ways in, for tests of what comes after. True once the main screen is there.
  bool signIn(const WayIn& how);
  bool tryAsGuest();
  void logIn(std::string_view name, std::string_view password);
  bool quit();  // true: it ended by itself

  // --- What he presses and reads
  bool canPress(std::string_view words);
  void press(std::string_view words);       // once he can
  void pressAccount(std::string_view key);  // in the options
  void type(const AmountPicker& picker, std::string_view number);
  void close();  // whatever is open
  // Soon, anywhere on the screen, also within a longer text.
  testing::AssertionResult reads(std::string_view words);
  testing::AssertionResult toasts(std::string_view key) { return reads("ToastMsg/" + std::string(key)); }

  // --- Until something has happened
  void settle();  // the server knows all, and it is on disk
  // While all games of the test go on. What comes over the lines of chat and map takes real time as well.
  static bool soon(const std::function<bool()>& condition, double seconds = 60);

 protected:
  std::string onScreen(std::string_view words);
};

// Who plays in most tests.
RoutineOf<bool> annRegisters(Accounts& accounts);
RoutineOf<bool> annLogsIn(Accounts& accounts);
RoutineOf<bool> grownLogsIn(Accounts& accounts);                    // whose city has been played for days
WayIn logsIn(std::string name, std::string password = "palisade");  // the other example players

// Who has signed in, or has played on this device before. Several can play against one server.
class PlayerByHand : public PlayedGame {
 public:
  PlayerByHand(TestServer& server, const TestFolder& device, const WayIn& how = {}, double heartbeats = 2);
};

// One player with two devices, whose game reports to the server every two seconds.
struct TwoDevices : testing::Test {
  TestServer server;
  TestFolder device, other;
  std::unique_ptr<PlayedGame> game;

  void open(const TestFolder& folder);  // as whoever has played there
  void signIn(const WayIn& how);
  void enter(const TestFolder& folder, const WayIn& how = grownLogsIn) {
    open(folder);
    signIn(how);
  }

  DataEngine& i() { return game->engine(); }
  Hand& hand() { return game->hand; }
  Value at(std::string_view path) { return game->at(path); }
  std::string text(std::string_view key) { return game->text(key); }
  void press(std::string_view words) {
    game->press(words);
    hand().advance(0.2);  // he looks what comes of it
  }
  auto reads(std::string_view words) { return game->reads(words); }
  auto toasts(std::string_view key) { return game->toasts(key); }
};
