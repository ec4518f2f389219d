// Reads marked text: the letters that are shown, each with its colour and size.
#pragma once

#include "engine/Geometry.h"

struct Letter {
  char32_t code = 0;
  uint32_t source = 0;  // the byte of the text where it begins
  Colour colour;
  float scale = 1;  // of the size that the text has
};

// Replaces what `letters` held. Broken UTF-8 gives a replacement character for each byte that makes no sense.
void readLetters(std::string_view text, bool tags, Colour colour, std::vector<Letter>& letters);

// Takes part in order and line breaks, but is never drawn.
bool isInvisible(char32_t code);
