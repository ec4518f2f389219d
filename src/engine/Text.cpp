/*
 * Shows words in a box and measures them when somebody asks. The setters drop what was laid out;
 * layout() and wish() make it again when the room, the side, the width or the growth of the
 * letters differs from last time. So whatever changes the glyphs has to reset laidOutFor_, and
 * what changes their size has to reset wishWidth_ as well.
 */
#include "engine/Text.h"

#include "engine/Platform.h"

Text::Text(Parent parent, Words words, Place place, const TextStyle& style)
    : Node(parent, place), style_(style) {
  upright_ = true;
  set(std::move(words));
}

void Text::set(Words words) {
  if (!words.live()) {
    live_.reset();
    return change(std::move(words.words_));
  }
  live_ = std::make_unique<const Words>(std::move(words));
  // A function may read what is not there yet.
  if (shown() || !live_->key().empty()) update();
}

void Text::change(std::string words) {
  if (words == words_) return;
  words_ = std::move(words);
  forget();
}

void Text::setStyle(const TextStyle& style) {
  style_ = style;
  forget();
}

void Text::setColour(Colour colour) {
  if (colour == style_.colour) return;
  style_.colour = colour;
  // The glyphs hold their colours, so they are set again, but the measured size stays right.
  laidOutFor_.reset();
}

void Text::forget() {
  laidOutFor_.reset();
  wishWidth_ = -1;
  if (place().size().w <= 0 || place().size().h <= 0) relayout();  // else nobody's place depends on it
}

Align Text::side() const {
  if (style_.align != Align::start && style_.align != Align::end) return style_.align;
  bool fromRight = parent() && parent()->mirrored();
  // Under a mirrored parent start means right and end means left; otherwise it is the other way
  // round.
  return (style_.align == Align::start) == fromRight ? Align::right : Align::left;
}

// What was measured for other letters doesn't count.
void Text::followStage() const {
  float growth = platform().fonts.growth;
  if (std::exchange(growth_, growth) == growth) return;
  laidOutFor_.reset();
  wishWidth_ = -1;
}

const TextLayout& Text::layout(Size room) const {
  followStage();
  if (laidOutFor_ == room && laidOutAt_ == side()) return layout_;
  TextStyle style = style_;
  style.align = laidOutAt_ = side();
  // A style smaller than look::smallest passes its own size as the bound, so the bound is never
  // above the size asked for.
  layout_ = platform().fonts.fit(words_, style, room, std::min(look::smallest, style_.size));
  laidOutFor_ = room;
  return layout_;
}

Size Text::wish(float width) const {
  followStage();
  if (words_.empty()) return {0, look::grown(style_.size, growth_) * 1.3f};
  if (wishWidth_ != width) {
    Size size = platform().fonts.layout(words_, style_, width).size;
    // Rounded up, since a place that is a fraction too narrow could break off the last word.
    wish_ = {std::ceil(size.w), std::ceil(size.h)};
    wishWidth_ = width;
  }
  return wish_;
}

Size Text::measured() const { return layout(box().size()).size; }

float Text::letters() const { return layout(box().size()).letterSize; }

bool Text::cutOff() const { return !words_.empty() && layout(box().size()).cut; }

std::string Text::caption() const { return style_.tags ? ::shown(words_) : words_; }

void Text::draw(Canvas& canvas) {
  if (words_.empty()) return;
  Size room = box().size();
  const TextLayout& laidOut = layout(room);
  // Negative if the lines need more height than there is; centred, they then stick out above and
  // below alike.
  float space = room.h - laidOut.size.h;
  float y = down == Align::start ? 0 : down == Align::centre ? space / 2 : space;
  canvas.text(laidOut, {0, y});
}
