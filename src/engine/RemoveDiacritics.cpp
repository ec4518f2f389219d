/*
 * Splits letters from their accents, throws the accents away and joins what is left into UTF-8
 * again. Text that can't be decoded comes back unchanged.
 */
#include "engine/RemoveDiacritics.h"

#include <utf8proc.h>

#include <vector>

std::string RemoveDiacritics(const std::string& text) {
  auto* utf8 = reinterpret_cast<const utf8proc_uint8_t*>(text.data());
  auto size = static_cast<utf8proc_ssize_t>(text.size());
  auto decompose = static_cast<utf8proc_option_t>(UTF8PROC_STABLE | UTF8PROC_DECOMPOSE);
  auto compose = static_cast<utf8proc_option_t>(UTF8PROC_STABLE | UTF8PROC_COMPOSE);

  // Without a buffer this only counts the characters.
  auto length = utf8proc_decompose(utf8, size, nullptr, 0, decompose);
  if (length < 0) return text;  // not UTF-8
  // And one for the end of the text.
  std::vector<utf8proc_int32_t> characters(static_cast<std::size_t>(length) + 1);
  utf8proc_decompose(utf8, size, characters.data(), length, decompose);
  characters.pop_back();
  // A letter that Unicode doesn't split, such as "ø", stays.
  std::erase_if(characters, [](auto c) { return utf8proc_category(c) == UTF8PROC_CATEGORY_MN; });

  length = static_cast<utf8proc_ssize_t>(characters.size());
  characters.push_back(0);
  // Writes the bytes and a closing zero over the characters themselves, hence the extra entry.
  length = utf8proc_reencode(characters.data(), length, compose);
  return {reinterpret_cast<const char*>(characters.data()), static_cast<std::size_t>(length)};
}
