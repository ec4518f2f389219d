/*
 * Converts texts between their stored form, as between JSON quotes, and the form that a person
 * reads. Both directions rely on escapeLength to tell a valid escape from a stray backslash:
 * escaped keeps the former and repairs the latter, while unescaped decodes the one and shows the
 * other as it stands.
 */
#include "datatree/Escapes.h"

#include <charconv>
#include <cstdint>

namespace datatree {

namespace {

// The two strings run in parallel: the letter at a position stands for the character at the same
// position in kMeaning, so both must change together.
constexpr std::string_view kLetters = "\"\\/bfnrt";
constexpr std::string_view kMeaning = "\"\\/\b\f\n\r\t";

bool isPlain(char c) { return static_cast<unsigned char>(c) >= 0x20 && c != '"' && c != '\\'; }

// The four digits after \u, or -1.
int codeUnit(std::string_view text) {
  int unit = 0;
  text = text.substr(0, 4);
  const char* end = text.data() + text.size();
  // from_chars would accept a minus sign, so that is ruled out beforehand.
  bool valid = text.size() == 4 && text[0] != '-' && std::from_chars(text.data(), end, unit, 16).ptr == end;
  return valid ? unit : -1;
}

// The length of the escape at the start of the text; 0 if there is none.
std::size_t escapeLength(std::string_view text) {
  if (text.size() < 2 || text[0] != '\\') return 0;
  if (text[1] == 'u') return codeUnit(text.substr(2)) < 0 ? 0 : 6;
  return kLetters.find(text[1]) == std::string_view::npos ? 0 : 2;
}

// `more` is the number of bytes after the first. For 0xe9 it is 1, which gives 0xc3 and 0xa9.
void appendUtf8(std::string& to, std::uint32_t c) {
  int more = c < 0x80 ? 0 : c < 0x800 ? 1 : c < 0x10000 ? 2 : 3;
  to += static_cast<char>("\0\xc0\xe0\xf0"[more] | static_cast<int>(c >> 6 * more));
  while (more-- > 0) to += static_cast<char>(0x80 | (c >> 6 * more & 0x3f));
}

}  // namespace

std::string_view escaped(std::string_view text, std::string& buffer) {
  // Everything before `copied` is already in the buffer. If it is still 0 at the end, the text
  // itself is returned, and FieldView::find recognises that by the pointer.
  std::size_t copied = 0;
  for (std::size_t at = 0; at < text.size();) {
    char c = text[at];
    std::size_t valid = isPlain(c) ? 1 : escapeLength(text.substr(at));
    if (valid > 0) {
      at += valid;
      continue;
    }
    buffer.append(text, copied, at - copied) += '\\';
    if (std::size_t letter = kMeaning.find(c); letter != std::string_view::npos) {
      buffer += kLetters[letter];
    } else {
      buffer.append(c < 0x10 ? "u000" : "u001") += "0123456789abcdef"[c & 15];
    }
    copied = ++at;
  }
  return copied == 0 ? text : buffer.append(text.substr(copied));
}

std::string unescaped(std::string_view text) {
  std::string shown;
  while (!text.empty()) {
    std::size_t length = escapeLength(text);
    if (length == 0) {
      // The search starts at 1 so that a stray backslash in front is taken as text and the loop
      // moves on.
      std::size_t next = text.find('\\', 1);
      shown.append(text.substr(0, next));
      text.remove_prefix(std::min(next, text.size()));
      continue;
    }
    if (length == 2) {
      shown += kMeaning[kLetters.find(text[1])];
    } else {
      auto c = static_cast<std::uint32_t>(codeUnit(text.substr(2)));
      std::string_view rest = text.substr(6);
      if (c >> 10 == 0x36 && escapeLength(rest) == 6) {  // the first half of a pair
        auto second = static_cast<std::uint32_t>(codeUnit(rest.substr(2)));
        if (second >> 10 == 0x37) {
          // Each half carries 10 bits: d83d and de00 give 0x10000 + (0x3d << 10 | 0x200) =
          // 0x1f600.
          c = 0x10000 + ((c & 0x3ff) << 10 | (second & 0x3ff));
          length = 12;
        }
      }
      // A half without its partner is no character of its own and is shown as U+FFFD.
      appendUtf8(shown, c >> 11 == 0x1b ? 0xfffd : c);
    }
    text.remove_prefix(length);
  }
  return shown;
}

}  // namespace datatree
