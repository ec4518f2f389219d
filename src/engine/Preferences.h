// What the device remembers for all its players: whole numbers and texts by name, in one readable file. What
// was set is on disk when the call returns.
#pragma once

#include "std.h"

class Files;
class Log;

class Preferences {
 public:
  Preferences(Files& files, Log& log);

  // The fallback counts if there is nothing under that name, or a value of the other kind.
  int64_t number(std::string_view name, int64_t fallback = 0) const;
  std::string text(std::string_view name, std::string_view fallback = {}) const;
  bool has(std::string_view name) const { return values_.contains(name); }

  // False: not on disk (logged), though it holds for this run.
  bool set(std::string_view name, int64_t value) { return put(name, value); }
  bool set(std::string_view name, std::string_view value) { return put(name, std::string(value)); }
  bool remove(std::string_view name);

 private:
  using Value = std::variant<int64_t, std::string>;
  bool put(std::string_view name, Value value);
  bool save();

  Files& files_;
  std::map<std::string, Value, std::less<>> values_;
  bool saved_ = true;
};
