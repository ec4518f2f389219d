// Text as bytes and as letters. Broken bytes become U+FFFD.
#pragma once

#include "std.h"

std::u32string toLetters(std::string_view utf8);
std::string toUtf8(std::u32string_view letters);
std::string foldCase(std::string_view utf8);  // the same for names that differ in capitals or width only
std::string foldName(std::string_view utf8);  // and in blanks; empty: there is nothing to see
// Letters composed in one way, without marks that nobody sees, and without blanks at the ends.
std::string asSeen(std::string_view utf8);
// The letters stand in the order in which they are read.
std::string withoutDirectionMarks(std::string_view utf8);
std::string replaceAll(std::string text, std::string_view what, std::string_view with);
std::string withLines(std::string text);  // a line begins where somebody has written "\n"
