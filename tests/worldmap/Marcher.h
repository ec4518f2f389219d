// A player on the real-time map. Several can play against one server.
#pragma once

#include "core/Units.h"
#include "engine/Button.h"
#include "engine/InputField.h"
#include "tests/shared/PlayedGame.h"
#include "worldmap/ArenaTroops.h"
#include "worldmap/MapPlace.h"
#include "worldmap/RTSMap.h"
#include "worldmap/WorldMapRules.h"

// Drives one game, either through its screen or straight through its rules. Both ways lean on
// soon, which lets the game run until a condition holds. Enter an arena before reading its places
// or troops, and open a place's deploy panel before calling send. A failed ASSERT in a void helper
// ends only that helper, so the calling test goes on.
struct Marcher : PlayerByHand {
  using PlayerByHand::PlayerByHand;

  // --- The way in
  bool isIn(const std::string& uaid) {
    return soon([&] { return i.activeUAID == uaid && !i.shell.waiting() && hand.sees("RTSQuit"); });
  }
  bool enters(const std::string& uaid = "world1") {
    i.shell.enterRTS(uaid);
    return isIn(uaid);
  }
  bool joins(const std::string& uaid = "world1", const std::string& type = "World") {
    // joinArena returns something true when it refuses, and then there is no waiting.
    return !i.worldMap.joinArena(uaid, type) && isIn(uaid);
  }

  // --- What he presses
  void press(std::string_view words) {
    soon([&] { return canPress(words); });
    // Without the qualifier this would call itself forever.
    PlayerByHand::press(words);
  }
  // Opens the menu of a place near the map's middle.
  void pressPlace(const std::string& id) {
    auto& map = hand.find<RTSMap>();
    hand.wheel(map, 30);
    hand.advance(2);
    RTSLocation& place = *const_cast<RTSLocation*>(map.location(id));
    ASSERT_EQ(hand.whyNot(place), "") << hand.screen();
    hand.press(place);
    ASSERT_TRUE(hand.waitFor("RTSLocationMenus")) << hand.screen();
  }
  // In the panel that is open for it: so many of each unit.
  void send(const std::map<std::string, std::string>& amounts) {
    ASSERT_TRUE(hand.waitFor("RTSDeployUI")) << hand.screen();
    for (const auto& [unit, amount] : amounts) {
      std::string row = "RTSDeployUI/" + text(findUnit(unit)->type) + " - " + text(unit);
      ASSERT_TRUE(hand.waitFor(row)) << hand.screen();
      // The label and its input field share a parent, so the search starts there.
      hand.press(*below<InputField>(*hand.seek(row)->parent()));
      hand.type(amount);
      hand.key(Key::enter);
    }
    press("RTSDeployUI/Deploy");
  }
  void closePopup() {
    auto& u = hand.find<UIEngine>();
    ASSERT_TRUE(soon([&] {
      // Pressed again on later rounds, this closes popups that lie under one another.
      if (u.activePopupUI() && !i.shell.waiting()) hand.key(Key::escape);
      return !u.activePopupUI();
    }));
  }
  template <class T>
  static T* below(const Node& node) {
    // Depth first: a child is tried before its own children, and node itself never.
    for (Node* child : node.children()) {
      if (auto* found = dynamic_cast<T*>(child)) return found;
      if (auto* found = below<T>(*child)) return found;
    }
    return nullptr;
  }

  // --- By the rules alone
  bool sends(const char* from, const std::string& to, std::map<std::string, Value> units) {
    // True means only that the order was accepted; the troops arrive later.
    return !i.worldMap.deploy({.sourceCity = from, .targetCity = to, .units = std::move(units)});
  }
  Value camp(const char* type = "lightInfantry") { return at("units." + std::string(type) + ".own"); }
  // What leaves the camp as lightInfantry is counted on the map as Crossbowman, hence the
  // different defaults.
  Value troopsAt(std::string_view place, const char* unit = "Crossbowman") {
    return getPlayerCityTroops(i.worldMap.arena(), place)["units"][unit]["own"].GetNumber();
  }
  MapPlace place(const std::string& id) const { return {i, id}; }

  DataEngine& i = engine();
};
