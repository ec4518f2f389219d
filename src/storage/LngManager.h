// Every text that a player sees, by its key, in one language; English stands in where that language has none.
#pragma once

#include "std.h"

class Files;
class Log;

class LngManager {
 public:
  LngManager(const Files& files, Log& log, std::string_view language);

  const std::string& lngName() const { return lngName_; }
  // In reading order, with line breaks. An unknown key gives nothing.
  std::string getText(std::string_view key) const;
  std::string getENText(std::string_view key) const;

 private:
  using Table = std::unordered_map<std::string, std::string>;
  Table load(const Files& files, std::string_view language) const;
  // Logs a missing text once.
  void miss(std::string_view what, std::string_view key) const;

  Log& log_;
  std::string lngName_;
  Table mgr_, enMgr_;
  mutable std::set<std::string> missed_;
};
