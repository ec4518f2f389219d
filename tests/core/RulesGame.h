// The real game without a server, stopped before its first frame: a place to ask its rules.
#pragma once

#include "core/Path.h"
#include "game/Game.h"
#include "tests/shared/TestPlatform.h"

class RulesGame : private TestFolder {
 public:
  explicit RulesGame(std::string_view player) {
    i.d.db = XSONObject(player);
    i.d.uuid = i.d.db["playerInfo"]["uuid"].str();
    i.d.serverTime = now;
  }

  static constexpr Value now = 1'800'000'000'000;

  FieldView at(std::string_view path) { return fieldAt(FieldView(i.d.db), path); }

  // What was told of the player since the last call, as in "incGem Plus 11".
  std::string events() {
    for (int n = 0; n < 100; ++n) i.analytics.frame();
    std::string all;
    for (std::string line; std::getline(told_, line);) {
      BSONObject event(line.substr(line.find('{')));
      all += event["eventCategory"].text() + ' ' + event["eventAction"].text() + ' ' +
             event["value"].Print() + '\n';
    }
    told_.clear();
    return all;
  }

  std::string toasts() {
    std::string all;
    for (const auto& toast : std::exchange(i.shell.toasts, {})) all += toast.text + '\n';
    for (const auto& text : std::exchange(i.shell.fastToasts, {})) all += text + '\n';
    return all;
  }

 private:
  Settings settings_{.analyticsFile = *this / "events"};

 public:
  GamePlatform platform{testOptions(path)};
  DataEngine& i = platform.play<Game>(std::cref(settings_)).engine();

 private:
  std::ifstream told_{*this / "events"};
};
