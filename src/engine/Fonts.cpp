#include "engine/Fonts.h"

#include "engine/GlyphAtlas.h"
#include "engine/Typesetter.h"

Fonts::Fonts()
    : faces_(std::make_unique<Faces>()),
      typesetter_(std::make_unique<Typesetter>(*faces_)),
      atlas_(std::make_unique<GlyphAtlas>(*faces_)) {}
Fonts::~Fonts() = default;

TextLayout Fonts::layout(std::string_view text, const TextStyle& style, float width) {
  return typesetter_->set(text, style, width, han);
}
