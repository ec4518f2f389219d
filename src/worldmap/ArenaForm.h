// What a player types to set up an arena of his own.
#pragma once

#include "std.h"

struct ArenaForm {
  std::string name, password, honorMin, honorMax, vip, money, material, civRes;

  // In the order in which they are checked.
  struct Entry {
    std::string_view title;  // a text
    std::string ArenaForm::*value;
    int least = 0, most = 0;  // of a number
    bool isNumber() const { return most > 0; }
    // What can be typed there, as a person reads it: the key of a text, and what fills its places.
    std::pair<std::string_view, std::array<int, 2>> hint() const;
  };
  static std::span<const Entry> entries();
};

// Puts right what can be, up to the first entry with which nobody could set up an arena. Gives the key of the text
// that says so; empty: all is well.
std::string_view checkFilledData(ArenaForm& form);
