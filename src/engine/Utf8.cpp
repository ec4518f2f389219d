/*
 * Converts between UTF-8 and single code points, and brings text into forms that can be compared
 * or shown. Most functions decode, change the letters and encode again, so broken bytes have
 * become U+FFFD in what they return. composed() leaves the Unicode rules to utf8proc, and the
 * folding functions build on it.
 */
#include "engine/Utf8.h"

#include <utf8proc.h>

std::u32string toLetters(std::string_view utf8) {
  std::u32string letters;
  letters.reserve(utf8.size());
  while (!utf8.empty()) {
    utf8proc_int32_t letter = 0;
    // An error comes back as a negative length. Then exactly one byte is skipped, so the loop
    // moves on and each such byte gives one U+FFFD.
    auto length = utf8proc_iterate(reinterpret_cast<const utf8proc_uint8_t*>(utf8.data()),
                                   static_cast<utf8proc_ssize_t>(utf8.size()), &letter);
    letters += length > 0 ? static_cast<char32_t>(letter) : U'\uFFFD';
    utf8.remove_prefix(length > 0 ? static_cast<size_t>(length) : 1);
  }
  return letters;
}

std::string toUtf8(std::u32string_view letters) {
  std::string utf8;
  utf8.reserve(letters.size());
  for (char32_t letter : letters) {
    utf8proc_uint8_t bytes[4];
    auto length = utf8proc_encode_char(static_cast<utf8proc_int32_t>(letter), bytes);
    utf8.append(reinterpret_cast<char*>(bytes), static_cast<size_t>(length));
  }
  return utf8;
}

namespace {

// Without the marks that nobody sees.
std::string composed(std::string_view utf8, int more) {
  // Going through letters first replaces broken bytes, at which utf8proc_map would give up.
  std::string whole = toUtf8(toLetters(utf8));
  utf8proc_uint8_t* text = nullptr;
  // With UTF8PROC_NULLTERM the length of 0 is ignored and the text ends at its first zero byte.
  // The result is allocated with malloc and belongs to the caller.
  utf8proc_map(reinterpret_cast<const utf8proc_uint8_t*>(whole.c_str()), 0, &text,
               static_cast<utf8proc_option_t>(UTF8PROC_NULLTERM | UTF8PROC_STABLE | UTF8PROC_COMPOSE |
                                              UTF8PROC_IGNORE | more));
  std::unique_ptr<utf8proc_uint8_t, decltype(&std::free)> owned(text, &std::free);
  return text ? reinterpret_cast<const char*>(text) : whole;
}

bool isBlank(char32_t letter) {
  // Unicode counts this empty pattern as a symbol, so no category below would catch it.
  constexpr char32_t kEmptyBraille = 0x2800;
  constexpr std::array kBlank = {UTF8PROC_CATEGORY_ZS, UTF8PROC_CATEGORY_ZL, UTF8PROC_CATEGORY_ZP,
                                 UTF8PROC_CATEGORY_CC, UTF8PROC_CATEGORY_CF};
  return letter == kEmptyBraille ||
         std::ranges::count(kBlank, utf8proc_category(static_cast<utf8proc_int32_t>(letter))) > 0;
}

}  // namespace

// Compatibility forms turn a full-width "Ａ" into "A", and case folding makes that "a".
std::string foldCase(std::string_view utf8) { return composed(utf8, UTF8PROC_COMPAT | UTF8PROC_CASEFOLD); }

std::string foldName(std::string_view utf8) {
  std::u32string name = toLetters(foldCase(utf8));
  std::erase_if(name, isBlank);
  return toUtf8(name);
}

std::string asSeen(std::string_view utf8) {
  std::u32string letters = toLetters(composed(utf8, 0));
  auto first = std::ranges::find_if_not(letters, isBlank);
  // The search from the back stops at first, so text of blanks alone gives an empty range.
  auto last = std::find_if_not(letters.rbegin(), std::make_reverse_iterator(first), isBlank).base();
  return toUtf8({first, last});
}

std::string withoutDirectionMarks(std::string_view utf8) {
  std::u32string letters = toLetters(utf8);
  std::erase_if(letters, [](char32_t letter) {
    return letter == 0x61c || letter == 0x200e || letter == 0x200f ||
           (letter >= 0x202a && letter <= 0x202e) || (letter >= 0x2066 && letter <= 0x2069);
  });
  return toUtf8(letters);
}

std::string replaceAll(std::string text, std::string_view what, std::string_view with) {
  // The search goes on behind what was put in, so replacing "a" by "aa" ends. An empty `what` is
  // not allowed, since it is found everywhere.
  for (size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + with.size()))
    text.replace(at, what.size(), with);
  return text;
}

std::string withLines(std::string text) { return replaceAll(std::move(text), "\\n", "\n"); }
