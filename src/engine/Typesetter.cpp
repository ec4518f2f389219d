/*
 * Turns text into lines of glyphs and a caret for each letter. set() reads the letters, then finds
 * the direction of each paragraph, shapes it and breaks it; only when all lines are known does it
 * place them, because the widest line and the line height depend on the whole text. Letters,
 * shapes and carets share one index, and a line is a range of it without its end. The buffers are
 * members that each call overwrites, so one Typesetter can set only one text at a time.
 */
#include "engine/Typesetter.h"

namespace {

// In parts of the letter size. Capitals stand in the middle of the line, whatever the font says.
constexpr float kLineHeight = 1.36f, kBaseLine = 1.04f;
constexpr float kMoreForArabic = 0.2f;  // its letters reach further up and down
constexpr float kTolerance = 0.01f;     // a text fits into the width that was measured for it

constexpr std::u32string_view kNeverFirst =
    U"!%),.:;?]}"
    U"¢°·»’”‰′″›℃、。々〉》」』】〕〗〜゛゜ゝゞー・ヽヾぁぃぅぇぉっゃゅょゎァィゥェォッャュョヮヵヶ！％），．"
    U"：；？］｝～…‥";
constexpr std::u32string_view kNeverLast = U"$([{£¥«‘“‹〈《「『【〔〖（［｛＄￥";
constexpr std::u32string_view kAfterSpace = U"!%:;?»";  // "« Non ! »", "30 %": they never begin a line either

bool isSpace(char32_t c) {
  return c == ' ' || c == '\t' || c == 0x3000 || (c >= 0x2000 && c <= 0x200b && c != 0x2007);
}
// Written without spaces, so a line may end after each of them.
bool isHan(char32_t c) {
  return (c >= 0x2e80 && c < 0xa000) || (c >= 0xf900 && c < 0xfb00) || (c >= 0xff00 && c < 0xffe7) ||
         (c >= 0x20000 && c < 0x40000);
}
bool isKana(char32_t c) { return c >= 0x3041 && c <= 0x30ff; }
bool isIn(std::u32string_view set, char32_t c) { return set.find(c) != set.npos; }

}  // namespace

// The letter must not be the first, as the one before it is read. Spaces stay on the line they
// follow, and a space inside French quotation marks is no place to break.
bool Typesetter::mayBreakBefore(size_t i) const {
  char32_t before = letters_[i - 1].code, after = letters_[i].code;
  if (isSpace(after)) return false;
  if (isSpace(before)) return !isIn(kAfterSpace, after) && (i < 2 || letters_[i - 2].code != U'«');
  // The letter before the hyphen has to sort after the digits, so "3-5" stays in one piece, too.
  if (before == '-') return i > 1 && letters_[i - 2].code > '9';  // "Anne-Marie", but not "-5"
  if (!isHan(before) && !isHan(after)) return false;
  return before != 0xa0 && after != 0xa0 && before != 0x2060 && !isIn(kNeverLast, before) &&
         !isIn(kNeverFirst, after);
}

void Typesetter::addLine(size_t from, size_t to, float size, bool rightToLeft) {
  float width = 0;
  for (size_t i = from; i < to; ++i) width += shapes_[i].advance * size;
  lines_.push_back({from, to, width, rightToLeft});
}

// Fills each line as far as it goes and remembers the last place where it could end. With a limit
// of 100, such a place at 70 and a letter that reaches from 95 to 105, the line ends at 70 and x
// goes on at 25.
void Typesetter::breakLines(size_t from, size_t to, float size, float limit, bool rightToLeft) {
  size_t chance = from;  // where the line can end so far
  float x = 0, chanceX = 0;
  for (size_t i = from; i < to; ++i) {
    if (i > from && mayBreakBefore(i)) chance = i, chanceX = x;
    float advance = shapes_[i].advance * size;
    // A loop, because what is carried over can still be too wide and is then cut inside the word.
    // The test against from leaves at least one letter on each line, so it comes to an end. Spaces
    // may hang over the edge, and marks without an advance stay with their letter.
    while (x + advance > limit && i > from && advance > 0 && !isSpace(letters_[i].code)) {
      if (chance == from) chance = i, chanceX = x, broken_ = true;  // a word that is longer than the line
      size_t end = chance;
      while (end > from && isSpace(letters_[end - 1].code)) --end;
      addLine(from, end, size, rightToLeft);
      from = chance;
      x -= chanceX;
      chanceX = 0;
    }
    x += advance;
  }
  // An empty paragraph gets its line here, so blank lines take up height.
  addLine(from, to, size, rightToLeft);
}

void Typesetter::shape(size_t from, size_t to, bool bold, Fonts::Han han) {
  for (size_t i = from; i < to; ++i) {
    auto code = letters_[i].code;
    shapes_[i] = {};
    if (code == '\t') {
      shapes_[i].advance = 4 * faces_.shape(' ', bold, han).advance;
    } else if (!isInvisible(code)) {
      shapes_[i] = faces_.shape(code, bold, han);
      // There is nothing to draw, but the advance stays and the caret still gets a place.
      if (isSpace(code)) shapes_[i].font = Faces::kNone;
    }
    shapes_[i].advance *= letters_[i].scale;
    if (shapes_[i].middle) *shapes_[i].middle *= letters_[i].scale;
  }
}

// The line has to be an element of lines_ itself, not a copy: its address tells whether it is the
// last and where the next one begins.
void Typesetter::place(const Line& line, const TextStyle& style, float width, TextLayout& layout) {
  float top = static_cast<float>(layout.lines++) * lineHeight_ * style.size;
  float baseLine = top + (kBaseLine + (lineHeight_ - kLineHeight) * 0.6f) * style.size;
  float space = width - line.width;
  // Start is left for a line that runs to the right and right for one that runs to the left; end
  // is the opposite.
  bool atLeft = style.align == Align::left ||
                (style.align != Align::right && (style.align == Align::end) == line.rightToLeft);
  float x = style.align == Align::centre ? space / 2 : atLeft ? 0 : space;
  float middle = x;  // of the letter that marks stand over
  auto caret = [&](size_t i, float at) { layout.carets[i] = {at, top, 0, lineHeight_ * style.size}; };
  float ending = x;  // where the next letter would stand
  auto put = [&](size_t i) {
    auto& shape = shapes_[i];
    // A mark is drawn so that its middle meets that of the letter before: with that at 30, a
    // middle of 0.2 and a size of 20, the pen goes to 26.
    float end = x + shape.advance * style.size, pen = shape.middle ? middle - *shape.middle * style.size : x;
    if (!shape.middle) middle = (x + end) / 2;
    if (shape.font != Faces::kNone)
      layout.glyphs.push_back({shape.font,
                               shape.glyph,
                               {pen, baseLine},
                               letters_[i].colour,
                               letters_[i].source,
                               letters_[i].scale});
    // The caret stands where reading enters the letter, which is its right edge if it runs to the
    // left.
    bool left = bidi_.isRightToLeft(i);
    caret(i, left ? end : x);
    // The last letter as read, which need not be the last one put when directions mix.
    if (i + 1 == line.to) ending = left ? x : end;
    x = end;
  };
  if (bidi_.isPlain())
    for (size_t i = line.from; i < line.to; ++i) put(i);
  else
    for (size_t i : bidi_.order(line.from, line.to, line.rightToLeft)) put(i);
  // What the break has swallowed stands at the end of the line.
  size_t next = &line == &lines_.back() ? layout.carets.size() : (&line + 1)->from;
  for (size_t i = line.to; i < next; ++i) caret(i, ending);
}

TextLayout Typesetter::set(std::string_view text, const TextStyle& style, float width, Fonts::Han han) {
  readLetters(text, style.tags, style.colour, letters_);
  // Chinese and Japanese share code points that are drawn differently; a single kana settles it
  // for the whole text, whatever the caller asked for.
  if (std::any_of(letters_.begin(), letters_.end(), [](auto& letter) { return isKana(letter.code); }))
    han = Fonts::Han::japanese;
  shapes_.resize(letters_.size());
  lines_.clear();
  broken_ = false;
  bidi_.begin(letters_.size());
  float limit = style.wrap && width > 0 ? width + kTolerance : std::numeric_limits<float>::infinity();
  // The end itself still counts as a start, so an empty text has one line and "a\n" has two.
  for (size_t from = 0, to; from <= letters_.size(); from = to + 1) {
    for (to = from; to < letters_.size() && letters_[to].code != '\n';) ++to;
    bool rightToLeft = bidi_.paragraph(letters_, from, to);
    shape(from, to, style.bold, han);
    breakLines(from, to, style.size, limit, rightToLeft);
  }

  TextLayout layout;
  layout.letterSize = style.size;
  layout.cut = broken_;
  layout.glyphs.reserve(letters_.size());
  layout.carets.resize(letters_.size() + 1);
  for (auto& line : lines_) layout.size.w = std::max(layout.size.w, line.width);
  bool isArabic = std::ranges::any_of(lines_, &Line::rightToLeft);
  // One line from right to left is enough to make all lines of the text higher, which keeps their
  // distances equal.
  lineHeight_ = kLineHeight + (isArabic ? kMoreForArabic : 0);
  for (auto& line : lines_) place(line, style, width > 0 ? width : layout.size.w, layout);
  layout.size.h = static_cast<float>(layout.lines) * lineHeight_ * style.size;
  return layout;
}
