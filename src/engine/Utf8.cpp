#include "engine/Utf8.h"

#include <utf8proc.h>

std::u32string toLetters(std::string_view utf8) {
  std::u32string letters;
  letters.reserve(utf8.size());
  while (!utf8.empty()) {
    utf8proc_int32_t letter = 0;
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

std::string foldCase(std::string_view utf8) {
  std::string whole = toUtf8(toLetters(utf8));
  std::unique_ptr<utf8proc_uint8_t, decltype(&std::free)> folded(
      utf8proc_NFKC_Casefold(reinterpret_cast<const utf8proc_uint8_t*>(whole.c_str())), &std::free);
  return folded ? reinterpret_cast<const char*>(folded.get()) : whole;
}

std::string foldName(std::string_view utf8) {
  std::string name = foldCase(utf8);  // blanks of all widths are one there
  std::erase_if(name, [](unsigned char letter) { return letter <= ' '; });
  return name;
}

std::string replaceAll(std::string text, std::string_view what, std::string_view with) {
  for (size_t at = text.find(what); at != std::string::npos; at = text.find(what, at + with.size()))
    text.replace(at, what.size(), with);
  return text;
}
