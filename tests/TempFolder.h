// A folder of its own for a test, gone when the test ends.
#pragma once

#include <unistd.h>

#include "std.h"

class TempFolder {
 public:
  TempFolder() {
    // mkdtemp writes over the six X at the end, so it needs a string that it may change.
    std::string name = (std::filesystem::temp_directory_path() / "palisade-XXXXXX").string();
    if (!mkdtemp(name.data())) throw std::runtime_error("No folder for the test");
    path_ = name;
  }
  ~TempFolder() {
    // With an error code remove_all reports a failure without throwing, which a destructor must
    // not do.
    std::error_code error;
    std::filesystem::remove_all(path_, error);
  }
  // A copy would delete the folder while the other still uses it.
  TempFolder(const TempFolder&) = delete;
  TempFolder& operator=(const TempFolder&) = delete;

  const std::filesystem::path& path() const { return path_; }
  std::filesystem::path operator/(const std::filesystem::path& name) const { return path_ / name; }

 private:
  std::filesystem::path path_;
};
