// The font files: which of them has a character, how wide it is, and its picture. A file is opened when the
// first character needs it.
#pragma once

#include "engine/Fonts.h"

struct FT_LibraryRec_;
struct FT_FaceRec_;

class Faces {
 public:
  Faces();  // throws if the game's main font is not installed
  ~Faces();

  static constexpr uint16_t kNone = 0xffff;  // nothing to draw
  struct Shape {
    uint16_t font = kNone;
    uint16_t glyph = 0;
    float advance = 0;  // in parts of the letter size, like all lengths here
    // For accents and vowel marks, which stand over the letter before them: where their own middle is.
    std::optional<float> middle = {};
  };
  // The box for a missing character if no font has it.
  const Shape& shape(char32_t code, bool bold, Fonts::Han han);

  struct Picture {
    int left = 0, top = 0, width = 0, height = 0;  // from the pen's place on the base line, top upwards
    std::vector<uint8_t> alpha;
  };
  // `size` in pixels; `shift` is the part of a pixel by which the pen stands further right.
  Picture draw(uint32_t font, uint32_t glyph, float size, float shift);

 private:
  struct File {
    std::string path;
    int index = 0;    // of the face in the file
    float scale = 1;  // some scripts are drawn small in their font
    bool tried = false;
    FT_FaceRec_* face = nullptr;
  };
  FT_FaceRec_* open(size_t font);
  Shape find(char32_t code, bool bold, Fonts::Han han);
  std::optional<Shape> findIn(size_t font, char32_t code);
  void listOthers();

  FT_LibraryRec_* library_ = nullptr;
  std::vector<File> files_;
  bool othersListed_ = false;
  // What was found, by style and upper part of the character.
  using Block = std::array<Shape, 256>;
  std::array<std::vector<std::unique_ptr<Block>>, 6> known_;
};
