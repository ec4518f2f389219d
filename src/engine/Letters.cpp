/*
 * Turns marked-up UTF-8 into single letters with colour and scale, and makes foreign text harmless
 * to put between such markup. `readLetters` is the one reader of tags, and `shown` uses it to get
 * back what a person sees. `plain` works the other way: it adds invisible marks, which `shown`
 * takes out again.
 */
#include "engine/Letters.h"

#include <fribidi.h>
#include <utf8proc.h>

#include "engine/Fonts.h"
#include "engine/Utf8.h"

namespace {

constexpr std::string_view kOpen = "<color=#", kClose = "</color>", kSmall = "<small>",
                           kSmallEnd = "</small>";
constexpr float kSmallScale = 0.68f;
constexpr char32_t kJoiner = 0x2060, kIsolate = 0x2068, kIsolateEnd = 0x2069;

char32_t next(std::string_view text, size_t& at) {
  auto first = static_cast<unsigned char>(text[at]);
  // Each path moves `at` on by at least one byte, so reading a text comes to an end even if it is
  // broken; a bad byte becomes U+FFFD.
  if (first < 0x80) return ++at, first;
  utf8proc_int32_t code = 0;
  auto bytes = reinterpret_cast<const utf8proc_uint8_t*>(text.data());
  auto length = utf8proc_iterate(bytes + at, static_cast<utf8proc_ssize_t>(text.size() - at), &code);
  if (length <= 0) return ++at, U'\ufffd';
  at += static_cast<size_t>(length);
  return static_cast<char32_t>(code);
}

// The colour of the tag that begins the text, and how long the tag is.
std::optional<std::pair<Colour, size_t>> openingTag(std::string_view text) {
  if (!text.starts_with(kOpen)) return {};
  text.remove_prefix(kOpen.size());
  auto end = text.find('>');
  // Six digits are a colour, eight have the opacity at the end: "<color=#ff000080>" is red with
  // 128 / 255, about a half, and 17 bytes long. Anything else isn't a tag and is shown as letters.
  if (end != 6 && end != 8) return {};
  uint32_t value = 0;
  for (char c : text.substr(0, end)) {
    if (!std::isxdigit(static_cast<unsigned char>(c))) return {};
    // Setting bit 32 makes a letter lower case, so "F" and "f" both give 15.
    value = value << 4 | static_cast<uint32_t>(c <= '9' ? c - '0' : (c | 32) - 'a' + 10);
  }
  Colour colour =
      end == 6 ? Colour::rgb(value) : Colour::rgb(value >> 8, static_cast<float>(value & 0xffu) / 255.f);
  return std::pair{colour, kOpen.size() + end + 1};
}

bool isOrderMark(char32_t code) {
  return (code >= 0x202a && code <= 0x202e) || (code >= 0x2066 && code <= 0x2069);
}

}  // namespace

void readLetters(std::string_view text, bool tags, Colour colour, std::vector<Letter>& letters) {
  letters.clear();
  std::vector<Colour> outer;
  float scale = 1;
  for (size_t at = 0; at < text.size();) {
    if (tags && text[at] == '<') {
      auto rest = text.substr(at);
      if (auto tag = openingTag(rest)) {
        outer.push_back(colour);
        colour = tag->first;
        at += tag->second;
        continue;
      }
      if (rest.starts_with(kClose)) {
        // A closing tag with nothing open is swallowed and leaves the colour as it is.
        if (!outer.empty()) {
          colour = outer.back();
          outer.pop_back();
        }
        at += kClose.size();
        continue;
      }
      if (bool opens = rest.starts_with(kSmall); opens || rest.starts_with(kSmallEnd)) {
        // Small text doesn't nest: one closing tag ends it, however many were opened.
        scale = opens ? kSmallScale : 1;
        at += opens ? kSmall.size() : kSmallEnd.size();
        continue;
      }
    }
    // The byte where the letter begins, taken before `next` moves on.
    auto source = static_cast<uint32_t>(at);
    letters.push_back({next(text, at), source, colour, scale});
  }
}

bool isInvisible(char32_t code) {
  if (code < 0x300) return code < 0x20 || (code >= 0x7f && code < 0xa0) || code == 0xad;
  return (code >= 0x200b && code <= 0x200f) || (code >= 0x2028 && code <= 0x202e) ||
         (code >= 0x2060 && code <= 0x206f) || (code >= 0xfe00 && code <= 0xfe0f) || code == 0xfeff ||
         code == 0x61c || code == 0x34f || (code >= 0xe0000 && code <= 0xe0fff);
}

// A joiner after each "<" keeps it from beginning a tag. Text that could change the order of the letters
// around it is set apart, and loses the marks with which it could end that.
std::string plain(std::string_view text) {
  std::u32string result;
  bool apart = false;
  auto last = FRIBIDI_TYPE_ON;
  for (char32_t code : toLetters(text)) {
    if (isOrderMark(code)) continue;
    last = fribidi_get_bidi_type(code);
    // "Level 7" begins with a left-to-right letter and ends with a digit, so it stays as it is. "7
    // wins" is set apart for its beginning, and "Level!" for its end, where the direction would
    // depend on what follows.
    apart = apart || FRIBIDI_IS_RTL(last) || (result.empty() && last != FRIBIDI_TYPE_LTR);
    result += code;
    if (code == '<') result += kJoiner;
  }
  if (apart || (last != FRIBIDI_TYPE_LTR && last != FRIBIDI_TYPE_EN))
    result = kIsolate + result + kIsolateEnd;
  return toUtf8(result);
}

std::string shown(std::string_view text) {
  std::vector<Letter> letters;
  readLetters(text, true, {}, letters);
  std::u32string result;
  for (auto& letter : letters)
    if (letter.code != kJoiner && !isOrderMark(letter.code)) result += letter.code;
  return toUtf8(result);
}
