// One server works in a folder at a time. The lock ends with the program, however it ends; meanwhile its file
// tells where the server listens.
#pragma once

#include "std.h"

class FolderLock {
 public:
  explicit FolderLock(const std::filesystem::path& folder);  // throws InUse
  ~FolderLock();
  FolderLock(const FolderLock&) = delete;
  void tell(const std::string& address);

  struct InUse : std::runtime_error {
    InUse(const std::filesystem::path& folder, std::string address);
    const std::string address;  // of the other server
  };

 private:
  int file_;
};
