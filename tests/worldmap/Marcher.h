// A player on the real-time map, with a game of his own. Several can play against one server.
#pragma once

#include "core/Path.h"
#include "core/Units.h"
#include "engine/Button.h"
#include "engine/InputField.h"
#include "tests/shared/PlayedGame.h"
#include "worldmap/ArenaTroops.h"
#include "worldmap/MapPlace.h"
#include "worldmap/RTSMap.h"
#include "worldmap/WorldMapRules.h"

struct Marcher {
  // Without a way to sign in he has played on this device before.
  Marcher(TestServer& server, const std::filesystem::path& device,
          RoutineOf<bool> (*how)(Accounts&) = nullptr)
      : game(server, device, [](StartOptions& options) { options.heartbeatInterval = 2; }) {
    EXPECT_TRUE(how ? game.signIn(how) : game.reachesMain()) << game.hand.screen();
    all().push_back(this);
  }
  ~Marcher() { std::erase(all(), this); }
  Marcher(const Marcher&) = delete;

  // While all who play go on. The server tells of changes each second of the real time.
  static bool soon(const std::function<bool()>& condition) {
    for (int steps = 0; steps < 2000 && !condition(); ++steps) {
      for (Marcher* player : all()) player->game.hand.advance(Platform::step);
      std::this_thread::sleep_for(std::chrono::milliseconds(3));
    }
    return condition();
  }

  // --- The way in
  bool isIn(const std::string& uaid) {
    return soon([&] { return i.activeUAID == uaid && !i.shell.waiting() && game.hand.sees("RTSQuit"); });
  }
  bool enters(const std::string& uaid = "world1") {
    i.shell.enterRTS(uaid);
    return isIn(uaid);
  }
  bool joins(const std::string& uaid = "world1", const std::string& type = "World") {
    return !i.worldMap.joinArena(uaid, type) && isIn(uaid);
  }

  // --- What he presses
  std::string text(std::string_view key) { return game.text(key); }
  void press(const std::string& words) {
    auto canBePressed = [&] {
      return game.hand.sees(words) && game.hand.whyNot(*game.hand.seek(words)).empty();
    };
    ASSERT_TRUE(soon(canBePressed)) << words << '\n' << game.hand.screen();
    game.hand.press(words);
  }
  // Opens the menu of a place near the map's middle.
  void pressPlace(const std::string& id) {
    auto& map = game.hand.find<RTSMap>();
    game.hand.wheel(map, 30);
    game.hand.advance(2);
    RTSLocation& place = *const_cast<RTSLocation*>(map.location(id));
    ASSERT_EQ(game.hand.whyNot(place), "") << game.hand.screen();
    game.hand.press(place);
    ASSERT_TRUE(game.hand.waitFor("RTSLocationMenus")) << game.hand.screen();
  }
  // In the panel that is open for it: so many of each unit.
  void send(const std::map<std::string, std::string>& amounts) {
    ASSERT_TRUE(game.hand.waitFor("RTSDeployUI")) << game.hand.screen();
    for (const auto& [unit, amount] : amounts) {
      std::string row = "RTSDeployUI/" + text(findUnit(unit)->type) + " - " + text(unit);
      ASSERT_TRUE(game.hand.waitFor(row)) << game.hand.screen();
      game.hand.press(*below<InputField>(*game.hand.seek(row)->parent()));
      game.hand.type(amount);
      game.hand.key(Key::enter);
    }
    press("RTSDeployUI/" + text("Deploy"));
  }
  void closePopup() {
    auto& u = game.hand.find<UIEngine>();
    ASSERT_TRUE(soon([&] {
      if (u.activePopupUI() && !i.shell.waiting()) game.hand.key(Key::escape);
      return !u.activePopupUI();
    }));
  }
  template <class T>
  static T* below(const Node& node) {
    for (Node* child : node.children()) {
      if (auto* found = dynamic_cast<T*>(child)) return found;
      if (auto* found = below<T>(*child)) return found;
    }
    return nullptr;
  }

  // --- By the rules alone
  bool sends(const char* from, const std::string& to, std::map<std::string, Value> units) {
    return !i.worldMap.deploy({.sourceCity = from, .targetCity = to, .units = std::move(units)});
  }
  Value held(std::string_view path) { return fieldAt(FieldView(i.d.db), path).GetNumber(); }
  Value camp(const char* type = "lightInfantry") { return held("units." + std::string(type) + ".own"); }
  Value at(std::string_view place, const char* unit = "Crossbowman") {
    return getPlayerCityTroops(i.worldMap.arena(), place)["units"][unit]["own"].GetNumber();
  }
  MapPlace place(const std::string& id) const { return {i, id}; }

  PlayedGame game;
  DataEngine& i = game.engine();

 private:
  static std::vector<Marcher*>& all() {
    static std::vector<Marcher*> all;
    return all;
  }
};
