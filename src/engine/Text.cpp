#include "engine/Text.h"

#include "engine/Platform.h"

Text::Text(Parent parent, std::string words, Box place, TextStyle style)
    : Node(parent, place), words_(std::move(words)), style_(style) {}

void Text::set(std::string words) {
  if (words == words_) return;
  words_ = std::move(words);
  laidOutFor_.reset();
  relayout();
}

void Text::setStyle(const TextStyle& style) {
  style_ = style;
  laidOutFor_.reset();
  relayout();
}

void Text::setColour(Colour colour) {
  if (colour == style_.colour) return;
  style_.colour = colour;
  laidOutFor_.reset();
}

const TextLayout& Text::layout(Size room) const {
  if (laidOutFor_ == room) return layout_;
  TextStyle style = style_;
  float smallest = style_.size * 0.6f;
  while (true) {
    layout_ = platform().fonts.layout(words_, style, room.w);
    bool fits = layout_.size.w <= room.w + 0.5f && layout_.size.h <= room.h + 0.5f;
    if (fits || room.h <= 0 || style.size <= smallest) break;
    style.size = std::max(smallest, style.size * 0.93f);
  }
  laidOutFor_ = room;
  return layout_;
}

Size Text::wish(float width) const {
  if (words_.empty()) return {0, style_.size * 1.3f};
  Size size = layout({width, 0}).size;
  return {std::ceil(size.w), std::ceil(size.h)};
}

Size Text::measured() const { return layout(box().size()).size; }

bool Text::cutOff() const {
  Size need = measured(), room = box().size();
  return need.w > room.w + 1 || need.h > room.h + 1;
}

std::string Text::caption() const { return style_.tags ? ::shown(words_) : words_; }

void Text::draw(Canvas& canvas) {
  Size room = box().size();
  const TextLayout& laidOut = layout(room);
  float space = room.h - laidOut.size.h;
  float y = down == Align::start ? 0 : down == Align::centre ? space / 2 : space;
  canvas.text(laidOut, {0, y});
}
