/*
 * Filters typed text letter by letter, and judges names and passwords by that filter. A text
 * passes only if censorInput would leave it unchanged, so the checks refuse whatever cleaning
 * would have to alter. Lengths are counted in UTF-16 units, where a letter above 0xffff takes two.
 */
#include "core/Censor.h"

#include "engine/Utf8.h"

namespace {
size_t unitsOf(char32_t letter) { return letter > 0xffff ? 2 : 1; }

bool canBeTyped(std::string_view text) {
  return censorInput(text) == text && std::ranges::none_of(text, [](unsigned char c) { return c < ' '; });
}
}  // namespace

bool canBeSent(char32_t letter) { return letter != U'\\' && letter <= 0xffff; }

std::string censorInput(std::string_view text) {
  std::u32string letters = toLetters(text);
  std::erase_if(letters, std::not_fn(canBeSent));
  std::ranges::replace(letters, U'"', U'\'');
  return toUtf8(letters);
}

size_t nameLength(std::string_view text) {
  size_t length = 0;
  for (char32_t letter : toLetters(text)) length += unitsOf(letter);
  return length;
}

std::string cutName(std::string_view text, size_t length) {
  std::u32string kept;
  size_t units = 0;
  for (char32_t letter : toLetters(text)) {
    // Stops before the letter that would cross the limit, so a pair is never halved: with length
    // 3, two plain letters and an emoji would need 4, and only the two letters stay.
    if ((units += unitsOf(letter)) > length) break;
    kept += letter;
  }
  return toUtf8(kept);
}

bool isFitName(std::string_view name) {
  return nameLength(name) >= kShortestName && !foldName(name).empty() && isFitPassword(name);
}

bool isFitPassword(std::string_view password) {
  return !password.empty() && nameLength(password) <= kLongestName && canBeTyped(password);
}
