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
  const std::string& last() const { return last_; }  // where the server before this one listened, if any

  struct InUse : std::runtime_error {
    InUse(const std::filesystem::path& folder, std::string address);
    const std::string address;  // of the other server
  };

 private:
  int file_;
  std::string last_;
};
