// A game without a window, with a data folder of its own that goes with it.
#pragma once

#include <gtest/gtest.h>

#include "engine/Hand.h"
#include "engine/Platform.h"
#include "tests/shared/TestFolder.h"

inline Platform::Options testOptions(const std::filesystem::path& data) {
  return {.data = data, .assets = PALISADE_ROOT "/assets", .language = "en", .hidden = true, .printLog = false};
}

// For tests of the engine: an empty game to hang nodes in.
class TestPlatform : private TestFolder, public Platform {
 public:
  TestPlatform() : Platform(testOptions(path)), game(play<Root>()) {}
  Root& game;

  // The errors in the log, one a line.
  std::string errors() const {
    std::string all;
    for (const auto& line : log.lines())
      if (line.level == Log::error) all += line.text + "\n";
    return all;
  }
};
