// What a letter says to the player. Its kinds are a table: whoever sends another kind adds a row.
#pragma once

#include "core/DataEngine.h"

struct LetterKind {
  // What takes a place in the text: a member of the letter, or what this makes of it.
  struct Part {
    std::string_view member = {};
    std::string (*say)(const DataEngine&, FieldView letter) = nullptr;
  };

  std::string_view msgType;
  std::string_view title, content;  // keys of texts
  std::array<Part, 3> parts = {};
};

struct LetterWords {
  std::string title, content;
};
// A letter of no known kind says what it holds itself.
LetterWords wordsOf(const DataEngine& i, FieldView letter);
