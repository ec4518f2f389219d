// A game without a window, with a data folder of its own that goes with it.
#pragma once

#include <gtest/gtest.h>

#include "engine/Hand.h"
#include "engine/Platform.h"
#include "tests/shared/TestFolder.h"

inline Platform::Options testOptions(const std::filesystem::path& data, bool isHidden = true) {
  return {.data = data,
          .assets = PALISADE_ROOT "/assets",
          .language = "en",
          .hidden = isHidden,
          .printLog = false};
}

// For tests that play: a text that no language has fails them.
class GamePlatform : public Platform {
 public:
  explicit GamePlatform(Options options) : Platform(std::move(options)) {
    log.watch = [](const Log::Line& line) {
      EXPECT_FALSE(line.text.starts_with("多国 key 不存在 ")) << line.text;
    };
  }

  // The errors in the log, one a line.
  std::string errors() const {
    std::string all;
    for (const auto& line : log.lines())
      if (line.level == Log::error) all += line.text + "\n";
    return all;
  }
};

// For tests of the engine: an empty game to hang nodes in.
class TestPlatform : private TestFolder, public GamePlatform {
 public:
  TestPlatform() : GamePlatform(testOptions(path)), game(play<Root>()) {}
  Root& game;
};
