// Somebody who has signed in and presses his way from there. Several can play against one server.
#pragma once

#include "tests/shared/PlayedGame.h"

class PlayerByHand : public PlayedGame {
 public:
  PlayerByHand(TestServer& server, const TestFolder& device, std::string_view name,
               std::string_view password = "palisade", double heartbeats = 2)
      : PlayedGame(server, device.path,
                   [=](StartOptions& options) { options.heartbeatInterval = heartbeats; }) {
    EXPECT_TRUE(reachesStart()) << hand.screen();
    logIn(name, password);
    EXPECT_TRUE(reachesMain()) << hand.screen();
  }

  // The text of that key in a panel, once it can be pressed.
  void pressIn(std::string_view panel, std::string_view key) {
    const std::string words = std::string(panel) + '/' + text(key);
    auto canBePressed = [&] {
      Node* node = hand.seek(words);
      return node && hand.whyNot(*node).empty();
    };
    ASSERT_TRUE(hand.waitUntil(canBePressed, 15)) << words << '\n' << hand.screen();
    hand.press(words);
  }
  // Anywhere, also as a part of a longer text.
  bool shows(std::string_view words) {
    return hand.waitUntil([&] { return hand.screen().find(words) != std::string::npos; }, 15);
  }
  bool reads(std::string_view key) { return shows(text(key)); }
  void close() {
    while (hand.find<UIEngine>().activePopupUI()) hand.key(Key::escape);
  }
};
