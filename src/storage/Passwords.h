// Keeps passwords out of sight on the device: AES-256-GCM under a random key of its own, which is made at the
// first need and lies apart from the accounts.
#pragma once

#include "std.h"

class Files;
class Log;

class Passwords {
 public:
  Passwords(Files& files, Log& log) : files_(files), log_(log) {}

  // Base64 text; none if the device can't keep the key.
  std::string protect(std::string_view password);
  // What can't be opened is no password. A clear one, as earlier versions stored it, is itself.
  std::optional<std::string> open(std::string_view stored);
  static bool isProtected(std::string_view stored);

 private:
  const std::string& key();

  Files& files_;
  Log& log_;
  std::string key_;
};
