// A folder of its own for a test, gone when the test ends.
#pragma once

#include "engine/Random.h"

class TestFolder {
 public:
  TestFolder() : path(std::filesystem::temp_directory_path() / ("palisade-" + newGuid())) {
    std::filesystem::create_directories(path);
  }
  ~TestFolder() { std::filesystem::remove_all(path); }
  TestFolder(const TestFolder&) = delete;
  std::filesystem::path operator/(const std::filesystem::path& name) const { return path / name; }

  const std::filesystem::path path;
};
