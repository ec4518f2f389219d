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

class PlayedGame {
 public:
  PlayedGame(TestServer& server, const std::filesystem::path& data,
             const std::function<void(StartOptions&)>& change = {});

  StartOptions options;
  Platform platform;
  Hand hand;

  DataEngine& engine();
  FieldView player() { return engine().d.db["playerInfo"]; }
  std::string text(std::string_view key) { return engine().lng.getText(key); }

  bool reachesStart();
  bool reachesMain();
  // The quick ways in, for tests of what comes after. True once the main screen is there.
  bool signIn(RoutineOf<bool> (*how)(Accounts&));
  bool tryAsGuest();
  void press(std::string_view key);         // by its text key, once it can be pressed
  void pressAccount(std::string_view key);  // in the options
  void logIn(std::string_view name, std::string_view password);
  bool quit();  // true: it ended by itself
};

// Who plays in most tests.
RoutineOf<bool> annRegisters(Accounts& accounts);
RoutineOf<bool> annLogsIn(Accounts& accounts);
RoutineOf<bool> grownLogsIn(Accounts& accounts);  // whose city has been played for days

// One player with two devices, whose game reports to the server every two seconds.
struct TwoDevices : testing::Test {
  TestServer server;
  TestFolder device, other;
  std::unique_ptr<PlayedGame> game;

  void open(const TestFolder& folder);
  void signIn(RoutineOf<bool> (*how)(Accounts&));
};
