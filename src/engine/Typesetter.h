// Breaks text into lines and gives each letter its place.
#pragma once

#include "engine/Bidi.h"
#include "engine/Faces.h"

class Typesetter {
 public:
  explicit Typesetter(Faces& faces) : faces_(faces) {}
  TextLayout set(std::string_view text, const TextStyle& style, float width, Fonts::Han han);

 private:
  struct Line {
    size_t from, to;
    float width;
    bool rightToLeft;
  };
  void breakLines(size_t from, size_t to, float size, float limit, bool rightToLeft);
  void addLine(size_t from, size_t to, float size, bool rightToLeft);
  void shape(size_t from, size_t to, bool bold, Fonts::Han han);
  void place(const Line& line, const TextStyle& style, float width, TextLayout& layout);
  bool mayBreakBefore(size_t letter) const;

  Faces& faces_;
  Bidi bidi_;
  // Kept from text to text, so that a short one costs next to nothing.
  std::vector<Letter> letters_;
  std::vector<Faces::Shape> shapes_;
  std::vector<Line> lines_;
  bool broken_ = false;   // a word of this text
  float lineHeight_ = 0;  // in parts of the letter size
};
