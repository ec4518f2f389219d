// Somebody who knows nothing of the game and does what he is told: he presses a notice's own button, or presses or
// drags what the hand shows, or else waits.
#pragma once

#include "tests/shared/PlayedGame.h"
#include "ui/Hint.h"
#include "ui/PointingHand.h"

class Obedient {
 public:
  Obedient(TestServer& server, PlayedGame& game) : server_(server), game_(game) {}

  // One thing at a time; what he did, in words.
  std::string act() {
    Hand& hand = game_.hand;
    auto* hint = hand.seek<Hint>();
    auto* pointing = hand.seek<PointingHand>();
    if (hint && hint->answer.shown()) {
      waited = 0;
      std::string words = hint->answer.caption();
      hand.press(hint->answer);
      hand.advance(0.4);
      return words;
    }
    if (pointing) {
      waited = 0;
      Point at = pointing->at(), to = pointing->to().value_or(at);
      Node* under = game_.platform.pointer.under(at);
      std::string name = under ? className(*under) + " " + under->caption() : "nothing";
      hand.drag(at, to);
      hand.advance(0.4);
      return (at == to ? "press " : "drag ") + name;
    }
    ++waited;
    longest = std::max(longest, waited);
    server_.type("time +1s");
    hand.advance(1);
    return "";
  }

  // Until he reads this on a button and has pressed it.
  bool reaches(std::string_view key, int most = 1000) {
    std::string words = game_.text(key);
    for (int n = 0; n < most; ++n) {
      if (look) look();
      std::string did = act();
      if (!did.empty()) done += did + '\n';
      if (did == words) return true;
    }
    return false;
  }

  std::function<void()> look;   // at the screen, before each
  int waited = 0, longest = 0;  // seconds
  std::string done;

 private:
  TestServer& server_;
  PlayedGame& game_;
};
