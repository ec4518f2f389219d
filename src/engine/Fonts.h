// Lays out text in any script. Works without a window: sizes are known before anything is drawn.
#pragma once

#include "engine/Geometry.h"

enum class Align { start, centre, end, left, right };  // "start" is where its reader begins

struct TextStyle {
  float size = 18;  // of the letters, in units
  Colour colour = Colour::rgb(0x2b2b33);
  bool bold = false;
  bool wrap = true;
  bool tags = true;  // <color=#RRGGBB>, <color=#RRGGBBAA>, </color>, nested; <small>, </small>
  Align align = Align::start;
};

// Text that is laid out: lines, each letter with its place and colour, ready to be drawn at any time.
class TextLayout {
 public:
  struct Glyph {
    uint32_t font = 0, index = 0;  // what `Fonts` needs to find its picture
    Point at;                      // the pen's place on the base line, from the layout's top left corner
    Colour colour;
    uint32_t source = 0;  // the byte of the given text that it came from
    float scale = 1;      // of the letter size
  };

  Size size;                            // what the lines cover
  float letterSize = 0, styleSize = 0;  // as drawn, and in the style that `fit` has found
  std::vector<Glyph> glyphs;
  std::vector<Box> carets;  // where the caret stands before character i, and at the end
  int lines = 0;
  bool cut = false;  // it does not fit its place: a word is broken, or the end is missing
};

class Faces;
class GlyphAtlas;
class Typesetter;

class Fonts {
 public:
  Fonts();  // throws if the game's fonts are not installed
  ~Fonts();

  // `width` is where lines break and what alignment refers to; 0 is "as wide as the text".
  TextLayout layout(std::string_view text, const TextStyle& style, float width = 0);
  // Makes it fit into a place: with smaller letters, down to `smallest`, then by leaving out its end.
  TextLayout fit(std::string_view text, TextStyle style, Size room, float smallest);

  float growth = 0;  // of all letters, as the stage wants it: `look::grown`

  // Some characters are written differently in these languages. Text with kana is Japanese in any case.
  enum class Han { simplified, traditional, japanese };
  Han han = Han::simplified;

  GlyphAtlas& atlas() { return *atlas_; }  // what the canvas draws with

 private:
  std::unique_ptr<Faces> faces_;
  std::unique_ptr<Typesetter> typesetter_;
  std::unique_ptr<GlyphAtlas> atlas_;
};

// Makes outside text (a player's name, a chat line) safe inside a sentence with tags: it shows as written.
std::string plain(std::string_view text);
// What a person reads of a text with tags and plain parts.
std::string shown(std::string_view text);
