// Lines that are typed into the server while it runs, as in "time +8h". Tests call them too.
#pragma once

#include "std.h"

class Console {
 public:
  // Gets what stands behind the first word, and returns what to tell. It throws if it can't be done.
  using Command = std::function<std::string(std::string_view rest)>;

  Console();

  void add(std::string word, std::string help, Command command) {
    commands_[std::move(word)] = {std::move(help), std::move(command)};
  }
  std::string run(std::string_view line) const;

 private:
  std::map<std::string, std::pair<std::string, Command>, std::less<>> commands_;
};
