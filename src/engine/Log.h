// Information and errors from any thread. Never fails.
#pragma once

#include "std.h"

class Log {
 public:
  enum Level { information, error };
  struct Line {
    Level level;
    std::string text;
  };

  explicit Log(bool print = true) : print_(print) {}

  // Texts and numbers, one after the other. While information is off, no text is made of them.
  template <class... Parts>
  void info(const Parts&... parts) noexcept {
    if (verbose) tell(parts...);
  }
  template <class... Parts>
  void link(const Parts&... parts) noexcept {
    if (verboseLink) tell(parts...);
  }
  void fail(std::string_view text) noexcept { write(error, text); }

  std::atomic<bool> verbose = true;
  std::atomic<bool> verboseLink = true;  // what passes between the game and its servers

  // The latest lines, for tests.
  std::vector<Line> lines() const;
  int errors() const { return errors_; }
  void clear();

  // Sees every line, on the thread that writes it; set before any does.
  std::function<void(const Line&)> watch;

 private:
  template <class... Parts>
  void tell(const Parts&... parts) noexcept {
    try {
      std::ostringstream text;
      (text << ... << parts);
      write(information, text.str());
    } catch (...) {
    }
  }
  void write(Level level, std::string_view text) noexcept;

  mutable std::mutex mutex_;
  std::deque<Line> lines_;
  std::atomic<int> errors_ = 0;
  bool print_;
};
