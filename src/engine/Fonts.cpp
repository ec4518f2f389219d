#include "engine/Fonts.h"

#include "engine/GlyphAtlas.h"
#include "engine/Look.h"
#include "engine/Typesetter.h"

namespace {
constexpr float kAir = 0.25f, kMostAir = 0.4f;  // in parts of the letter size
}

Fonts::Fonts()
    : faces_(std::make_unique<Faces>()),
      typesetter_(std::make_unique<Typesetter>(*faces_)),
      atlas_(std::make_unique<GlyphAtlas>(*faces_)) {}
Fonts::~Fonts() = default;

TextLayout Fonts::layout(std::string_view text, const TextStyle& style, float width) {
  TextStyle seen = style;
  seen.size = look::grown(style.size, growth);
  TextLayout layout = typesetter_->set(text, seen, width, han);
  layout.styleSize = style.size;
  return layout;
}

TextLayout Fonts::fit(std::string_view text, TextStyle style, Size room, float smallest) {
  // The air above the first line and below the last one may lie outside, and more of it before the end is left out.
  auto fits = [&](const TextLayout& layout, float air = kAir) {
    return layout.size.w <= room.w + 0.5f && layout.size.h <= room.h + layout.letterSize * air;
  };
  TextLayout whole = layout(text, style, room.w);
  while ((whole.cut || !fits(whole)) && style.size > smallest) {
    style.size = std::max(smallest, style.size - 1);
    whole = layout(text, style, room.w);
  }
  if (fits(whole, kMostAir)) return whole;  // a word that is longer than a line goes on in the next one

  std::vector<Letter> letters;
  readLetters(text, style.tags, style.colour, letters);
  auto shortened = [&](size_t count) {
    auto start = text.substr(0, count < letters.size() ? letters[count].source : text.size());
    while (start.ends_with(' ')) start.remove_suffix(1);
    return layout(std::string(start) + "…", style, room.w);
  };
  size_t good = 0, bad = letters.size();
  while (bad - good > 1) {
    size_t middle = (good + bad) / 2;
    (fits(shortened(middle)) ? good : bad) = middle;
  }
  whole = shortened(good);
  whole.cut = true;
  return whole;
}
