// The options of a program. Each is bound to a variable, whose value at that moment is the default:
//
//   CommandLine line("palisade", "Rule a city and wage a world war.");
//   line.add("data", settings.data, "DIR", "where the player's files lie");
//   line.add("sound", settings.sound, "play music and effects");          // --sound, --no-sound
//   if (auto code = line.read(argc, argv)) return *code;
#pragma once

#include "std.h"

class CommandLine {
 public:
  // An optional text is an option that can stand without its value, and then gives "".
  using Target = std::variant<bool*, int*, int64_t*, double*, std::string*, std::filesystem::path*,
                              std::optional<std::string>*>;

  CommandLine(std::string program, std::string about)
      : program_(std::move(program)), about_(std::move(about)) {}

  void add(std::string name, bool& flag, std::string help) {
    add(std::move(name), &flag, {}, std::move(help));
  }
  template <class T>
  void add(std::string name, T& value, std::string what, std::string help) {
    add(std::move(name), Target(&value), std::move(what), std::move(help));
  }

  // Nothing: go on. Otherwise the program ends with this code:
  // 0 after --help, 2 after an option that is not right.
  std::optional<int> read(int count, const char* const* words, std::ostream& out = std::cout,
                          std::ostream& errors = std::cerr);

 private:
  struct Option {
    std::string name;
    Target target;
    std::string what;  // stands for the value in the help
    std::string help, standard;
  };
  void add(std::string name, Target target, std::string what, std::string help);
  void help(std::ostream& out) const;

  std::string program_, about_;
  std::vector<Option> options_;
};
