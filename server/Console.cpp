/*
 * Finds the command for the first word of a typed line, hands it the rest, and turns what it
 * throws into the text that is told.
 */
#include "server/Console.h"

Console::Console() {
  add("help", "help: what can be typed", [this](std::string_view) {
    std::string all;
    for (const auto& [word, command] : commands_) all += (all.empty() ? "" : "\n") + command.first;
    return all;
  });
}

std::string Console::run(std::string_view line) const {
  auto skip = [&line](const char* what) {
    line.remove_prefix(std::min(line.find_first_not_of(what), line.size()));
  };
  skip(" \t");
  // For a blank line find_last_not_of gives npos, and npos + 1 is 0, so the line becomes empty.
  line = line.substr(0, line.find_last_not_of(" \t\r\n") + 1);
  std::string_view word = line.substr(0, line.find(' '));
  auto command = commands_.find(word);
  if (command == commands_.end()) return "There is no \"" + std::string(word) + "\". Try help.";
  line.remove_prefix(word.size());
  skip(" \t");
  try {
    return command->second.second(line);
  } catch (const std::exception& error) {
    return error.what();
  }
}
