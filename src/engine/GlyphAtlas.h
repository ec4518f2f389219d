// Pictures of letters and of round corners, drawn when they are first shown, on square pages that serve as
// textures. Each page has a white corner, so that shapes and text are drawn together.
#pragma once

#include "engine/Faces.h"

class GlyphAtlas {
 public:
  explicit GlyphAtlas(Faces& faces) : faces_(faces) {}

  static constexpr int side = 1024;
  static constexpr float largest = 200;                  // pixels; larger letters are made from this size
  static constexpr Point white{2.f / side, 2.f / side};  // as a part of the page, like all places on it

  struct Page {
    std::vector<uint8_t> alpha = std::vector<uint8_t>(side * side);
    int changedFrom = 0, changedTo = side;  // the rows that the texture doesn't have yet
  };
  std::deque<Page> pages;

  struct Glyph {
    uint32_t page = 0;
    Box box;         // in pixels, from the pen's place on the base line
    Point from, to;  // on the page
  };
  // `size` in pixels; `shift` is the part of a pixel by which the pen stands further right.
  const Glyph& find(uint32_t font, uint32_t glyph, float size, float shift);
  // The upper left corner of a box, up to where its edges run straight: filled, or a line of that thickness, or
  // fading out over `blur` around it. It is drawn for nearly this radius: what is `box.right()` becomes `radius`.
  const Glyph& corner(float radius, float line, float blur);
  static constexpr float largestCorner = 96;  // pixels; the picture of a larger one is magnified

  // Before a new frame: forgets the letters once they fill too many pages.
  void tidy();

 private:
  struct Shelf {
    uint32_t page;
    int top, height, right;
  };
  Shelf& shelf(int width, int height);
  Glyph add(const Faces::Picture& picture);

  Faces& faces_;
  std::unordered_map<uint64_t, Glyph> glyphs_, corners_;
  // Of the letters of the last frame, by a part of their key: most are asked for again in the next one.
  std::array<std::pair<uint64_t, const Glyph*>, 1024> recent_{};
  std::vector<Shelf> shelves_;
  int bottom_ = side;  // of the shelves on the last page
};
