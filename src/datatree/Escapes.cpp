#include "datatree/Escapes.h"

#include <charconv>
#include <cstdint>

namespace datatree {

namespace {

constexpr std::string_view kLetters = "\"\\/bfnrt";
constexpr std::string_view kMeaning = "\"\\/\b\f\n\r\t";

bool isPlain(char c) { return static_cast<unsigned char>(c) >= 0x20 && c != '"' && c != '\\'; }

// The four digits after \u, or -1.
int codeUnit(std::string_view text) {
  unsigned unit = 0;
  const char* end = text.data() + 4;
  return text.size() >= 4 && std::from_chars(text.data(), end, unit, 16).ptr == end ? static_cast<int>(unit)
                                                                                    : -1;
}

// The length of the escape at the start of the text; 0 if there is none.
std::size_t escapeLength(std::string_view text) {
  if (text.size() < 2 || text[0] != '\\') return 0;
  if (text[1] == 'u') return codeUnit(text.substr(2)) < 0 ? 0 : 6;
  return kLetters.find(text[1]) == std::string_view::npos ? 0 : 2;
}

void appendUtf8(std::string& to, std::uint32_t c) {
  auto add = [&to](std::uint32_t byte) { to += static_cast<char>(byte); };
  if (c < 0x80) return add(c);
  if (c < 0x800) {
    add(0xc0 | c >> 6);
  } else {
    if (c < 0x10000) {
      add(0xe0 | c >> 12);
    } else {
      add(0xf0 | c >> 18);
      add(0x80 | (c >> 12 & 0x3f));
    }
    add(0x80 | (c >> 6 & 0x3f));
  }
  add(0x80 | (c & 0x3f));
}

}  // namespace

std::string_view escaped(std::string_view text, std::string& buffer) {
  std::size_t done = 0;
  auto valid = [&] {
    while (done < text.size()) {
      std::size_t length = isPlain(text[done]) ? 1 : escapeLength(text.substr(done));
      if (length == 0) return false;
      done += length;
    }
    return true;
  };
  if (valid()) return text;
  buffer.clear();
  std::size_t copied = 0;
  do {
    buffer.append(text, copied, done - copied);
    char c = text[done];
    buffer += '\\';
    if (std::size_t letter = kMeaning.find(c); letter != std::string_view::npos) {
      buffer += kLetters[letter];
    } else {
      constexpr std::string_view digits = "0123456789abcdef";
      buffer.append("u00").append(1, digits[static_cast<unsigned char>(c) >> 4]).append(1, digits[c & 15]);
    }
    copied = ++done;
  } while (!valid());
  return buffer.append(text, copied);
}

std::string unescaped(std::string_view text) {
  std::string shown;
  while (!text.empty()) {
    std::size_t length = escapeLength(text);
    if (length == 0) {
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
          c = 0x10000 + ((c & 0x3ff) << 10 | (second & 0x3ff));
          length = 12;
        }
      }
      appendUtf8(shown, c >> 11 == 0x1b ? 0xfffd : c);
    }
    text.remove_prefix(length);
  }
  return shown;
}

}  // namespace datatree
