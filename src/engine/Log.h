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

  void info(std::string_view text) noexcept { write(information, text); }
  void fail(std::string_view text) noexcept { write(error, text); }

  // The latest lines, for tests and for the log window of testers.
  std::vector<Line> lines() const;
  int errors() const { return errors_; }
  void clear();

  std::function<void(const Line&)>
      watch;  // sees every line, on the thread that writes it; set before any does

 private:
  void write(Level level, std::string_view text) noexcept;

  mutable std::mutex mutex_;
  std::deque<Line> lines_;
  std::atomic<int> errors_ = 0;
  bool print_;
};
