// The checksums of the files in an account's folder. They lie beside the files, as the program "md5sum" writes
// them. A file that has none is taken as it is.
#pragma once

#include "std.h"

class Files;

class Checksums {
 public:
  static constexpr char file[] = "files.md5";

  Checksums(const Files& files, const std::filesystem::path& folder);

  bool fits(const std::string& name, std::string_view content) const;
  void set(const std::string& name, std::string_view content);
  bool forget(const std::string& name) { return sums_.erase(name) > 0; }
  std::string text() const;

 private:
  std::map<std::string, std::string> sums_;
};
