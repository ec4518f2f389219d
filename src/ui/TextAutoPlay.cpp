#include "ui/TextAutoPlay.h"

#include "engine/Platform.h"

namespace {

constexpr float kBefore = 5, kAfter = 100;  // between strip and text at the start and at the end of a pass
constexpr float kHurries = 20;              // times as fast

bool isReadFromTheRight(Fonts& fonts, std::string_view words) {
  auto layout = fonts.layout(words, {.align = Align::start}, 100'000);
  return !layout.glyphs.empty() && layout.glyphs.front().at.x > 0;
}

}  // namespace

TextAutoPlay::TextAutoPlay(Parent parent, Words words, Place place, const TextStyle& style)
    : Node(parent, place), text_(this, std::move(words), {}, style) {
  TextStyle line = style;
  line.wrap = false;
  text_.setStyle(line);
  upright_ = true;  // each text passes in the direction in which it is read
}

void TextAutoPlay::play(Words words, int passes) {
  text_.set(std::move(words));
  scrollTimeLeft_ = passes;
  hurries_ = false;
  restart();
}

void TextAutoPlay::hurryAway() {
  scrollTimeLeft_ = std::min(scrollTimeLeft_, 1);
  hurries_ = true;
}

void TextAutoPlay::onFrame(float dt) {
  if (scrollFinished()) return;
  float strip = box().w, text = text_.box().w;
  // Words that never end keep the time of a whole strip, so that short ones do not hurry.
  float whole = kBefore + strip + (scrollTimeLeft_ == endless ? std::max(text, strip) : text) + kAfter;
  way_ += speed * (hurries_ ? kHurries : 1) * dt;
  if (way_ >= whole) {
    restart();
    if (scrollTimeLeft_ != endless) --scrollTimeLeft_;
  }
  float left = strip + kBefore - way_;
  text_.pose.move.x = isReadFromTheRight(platform().fonts, text_.words()) ? strip - left - text : left;
}

void TextAutoPlay::arrange() { giveBox(text_, {0, 0, std::max(1.f, text_.wish(0).w), boxNow().h}); }
