/*
 * Wraps FriBidi for a text that is handled paragraph by paragraph. begin() comes first, then
 * paragraph() for each one, which replaces letters by their joined forms and stores levels, and
 * order() then uses these for single lines. The arrays span the whole text, so positions in it
 * serve as indices everywhere.
 */
#include "engine/Bidi.h"

#include <fribidi.h>

namespace {
// A rough test by ranges, which also take in signs such as dashes. A false hit only costs the
// work, since the direction comes from FriBidi.
bool runsLeft(const Letter& letter) {
  auto code = letter.code;
  if (code < 0x590) return false;
  return code < 0x900 || (code >= 0x200f && code <= 0x2069) || (code >= 0xfb1d && code < 0xff00) ||
         (code >= 0x10800 && code < 0x11000) || (code >= 0x1e800 && code < 0x1f000);
}

// Signs stay with their number: "+10%" is written so from the right, too, where it would become "%10+". What stands
// between two numbers belongs to neither.
void keepSigns(std::span<const uint32_t> codes, std::span<uint32_t> types) {
  auto isNumber = [&](size_t at) { return at < codes.size() && FRIBIDI_IS_NUMBER(types[at]); };
  for (size_t i = 0; i < codes.size(); ++i) {
    // The changed type counts at once: a sign that follows sees the percent sign as a number.
    if (codes[i] == '%' && i > 0 && isNumber(i - 1)) types[i] = FRIBIDI_TYPE_EN;
    if (std::u32string_view(U"+-\u2212\u00d7#").find(codes[i]) == std::u32string_view::npos) continue;
    const bool isApart = codes[i] == '+' && i + 1 < codes.size() && codes[i + 1] == ' ';  // "+ 10%"
    size_t before = i;
    while (isApart && before > 0 && codes[before - 1] == ' ') --before;
    // "5-3" and "3 + 10" are left alone, as a number stands on both sides. In "+ 10%" the number
    // is looked for one place further on.
    if (!isNumber(i + 1 + isApart) || (before > 0 && isNumber(before - 1))) continue;
    std::fill_n(types.begin() + static_cast<ptrdiff_t>(i), 1 + isApart, FRIBIDI_TYPE_EN);
  }
}
}  // namespace

void Bidi::begin(size_t letters) {
  size_ = letters;
  levels_.clear();
}

bool Bidi::paragraph(std::vector<Letter>& letters, size_t from, size_t to) {
  auto begin = letters.begin() + static_cast<ptrdiff_t>(from),
       end = letters.begin() + static_cast<ptrdiff_t>(to);
  if (std::none_of(begin, end, runsLeft)) return false;

  codes_.resize(size_);
  types_.resize(size_);
  // New levels are 0, left to right, which suits the plain paragraphs around this one. Until this
  // line is reached the text counts as plain.
  levels_.resize(size_);
  for (size_t i = from; i < to; ++i) codes_[i] = letters[i].code;
  auto length = static_cast<FriBidiStrIndex>(to - from);
  auto codes = codes_.data() + from;
  auto types = types_.data() + from;
  auto levels = levels_.data() + from;

  fribidi_get_bidi_types(codes, length, types);
  keepSigns({codes, to - from}, {types, to - from});
  std::vector<FriBidiBracketType> brackets(to - from);
  fribidi_get_bracket_types(codes, length, types, brackets.data());
  // Leaves it to FriBidi to find the direction from the letters.
  FriBidiParType direction = FRIBIDI_PAR_ON;
  if (!fribidi_get_par_embedding_levels_ex(types, brackets.data(), length, &direction, levels)) return false;

  std::vector<FriBidiArabicProp> joining(to - from);
  fribidi_get_joining_types(codes, length, joining.data());
  fribidi_join_arabic(types, length, levels, joining.data());
  fribidi_shape(FRIBIDI_FLAGS_DEFAULT | FRIBIDI_FLAGS_ARABIC, levels, length, joining.data(), codes);
  for (size_t i = from; i < to; ++i) letters[i].code = codes_[i];
  return FRIBIDI_IS_RTL(direction);
}

std::span<const int> Bidi::order(size_t from, size_t to, bool rightToLeft) {
  order_.resize(size_);
  // Each letter starts at its own place; FriBidi then swaps only those of the line, so the result
  // holds positions in the whole text.
  std::iota(order_.begin(), order_.end(), 0);
  auto done = fribidi_reorder_line(
      FRIBIDI_FLAGS_DEFAULT, types_.data(), static_cast<FriBidiStrIndex>(to - from),
      static_cast<FriBidiStrIndex>(from), rightToLeft ? FRIBIDI_PAR_RTL : FRIBIDI_PAR_LTR, levels_.data(),
      nullptr, order_.data());
  static_cast<void>(done);  // without memory for it, the letters keep the order in which they are read
  return std::span(order_).subspan(from, to - from);
}
