// Cleans what a player types before it is used as a name or sent to others.
#pragma once

#include "std.h"

// Backslashes and all characters outside the basic plane (emoji) can't be sent.
bool canBeSent(char32_t letter);
// They go, and double quotes become apostrophes.
std::string censorInput(std::string_view text);

// What a player can be called, and his password.
inline constexpr size_t kShortestName = 3, kLongestName = 18;
inline constexpr size_t kMostTyped = 1000;  // letters, where somebody's name or password is asked for
bool isFitName(std::string_view name);
bool isFitPassword(std::string_view password);

// The length by which names are limited: 16-bit units.
size_t nameLength(std::string_view text);
std::string cutName(std::string_view text, size_t length);
