/*
 * Starts the real engine over a given player record with its clock set to a fixed time, then turns
 * what the engine told and showed into plain text, one line each. Each text is handed out once.
 */
#include "tests/core/RulesGame.h"

#include "core/Analytics.h"
#include "game/Game.h"

RulesGame::RulesGame(std::string_view player) {
  i.d.db = XSONObject(player);
  i.d.uuid = i.d.db["playerInfo"]["uuid"].str();
  i.d.serverTime = now;
}

DataEngine& RulesGame::play() { return platform.play<Game>(std::cref(options_)).engine(); }

std::string RulesGame::events() {
  // What was told may still be waiting, so analytics gets its frames before the file is read.
  for (int n = 0; n < 100; ++n) i.analytics.frame();
  std::string all;
  for (std::string line; std::getline(told_, line);) {
    BSONObject event(line.substr(line.find('{')));
    all += event["eventCategory"].text() + ' ' + event["eventAction"].text() + ' ' + event["value"].Print() +
           '\n';
  }
  // Reading to the end leaves the stream failed; without this the next call would find no new
  // lines.
  told_.clear();
  return all;
}

std::string RulesGame::toasts() {
  std::string all;
  for (const auto& toast : std::exchange(i.shell.toasts, {})) all += toast.text + '\n';
  for (const auto& text : std::exchange(i.shell.fastToasts, {})) all += text + '\n';
  return all;
}
