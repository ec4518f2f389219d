/*
 * Finds a glyph for a character by trying the fonts in a fixed order, and renders glyphs with
 * FreeType. `shape` answers from a cache and on a miss asks `find`, which goes through the fonts
 * with `findIn`. The font number in a `Shape` is an index into `files_`, and `draw` takes the same
 * number, so entries may be appended there but not moved. Nothing here locks, and the faces keep
 * state between FreeType calls, so calls must not overlap.
 */
#include "engine/Faces.h"

#include <ft2build.h>
#include FT_FREETYPE_H
#include FT_OUTLINE_H
#include <utf8proc.h>

namespace {

const std::string kFolder = "/usr/share/fonts/truetype/noto/";
const std::string kHanFolder = "/usr/share/fonts/opentype/noto/";
constexpr char32_t kLastCode = 0x10ffff;

// The fonts that the game's own languages need come first: regular, then bold.
enum FontPlace { latin, arabic, han, perWeight = han + 3 };
// In the order of `Fonts::Han`, because `find` adds the language to `han` to get the font's place.
constexpr int kHanFace[] = {2, 3, 0};  // where the file has simplified, traditional and Japanese forms
constexpr float kArabicScale = 1.35f;

// Marks of Latin, Cyrillic, Hebrew and Arabic letters, also two in one. Fonts of other scripts place theirs.
bool isMark(char32_t code) {
  return (code < 0x900 && utf8proc_category(static_cast<utf8proc_int32_t>(code)) == UTF8PROC_CATEGORY_MN) ||
         (code >= 0xfc5e && code <= 0xfc63);
}

}  // namespace

Faces::Faces() {
  // Must fill `files_` as `FontPlace` counts: regular fonts at 0 to 4, bold ones at 5 to 9, so
  // bold Arabic is 5 + 1 = 6.
  for (std::string weight : {"-Regular", "-Bold"}) {
    files_.push_back({kFolder + "NotoSans" + weight + ".ttf"});
    files_.push_back({kFolder + "NotoSansArabic" + weight + ".ttf", 0, kArabicScale});
    for (int face : kHanFace) files_.push_back({kHanFolder + "NotoSansCJK" + weight + ".ttc", face});
  }
  if (FT_Init_FreeType(&library_)) throw std::runtime_error("FreeType does not start");
  if (!open(latin)) {
    // The destructor does not run when a constructor throws, so the library is released here.
    FT_Done_FreeType(library_);
    throw std::runtime_error("The font " + files_[latin].path + " is missing");
  }
}

// This also frees the faces that were opened with the library.
Faces::~Faces() { FT_Done_FreeType(library_); }

FT_FaceRec_* Faces::open(size_t font) {
  auto& file = files_[font];
  // `tried` is set before the attempt, so a missing file costs one attempt and gives null from
  // then on.
  if (!std::exchange(file.tried, true) && FT_New_Face(library_, file.path.c_str(), file.index, &file.face))
    file.face = nullptr;
  return file.face;
}

const Faces::Shape& Faces::shape(char32_t code, bool bold, Fonts::Han language) {
  if (code > kLastCode) code = 0xfffd;
  // Two places per language, regular and bold: bold Japanese is 2 * 2 + 1 = 5, the last of the
  // six.
  auto& blocks = known_[static_cast<size_t>(language) * 2 + bold];
  if (blocks.empty()) blocks.resize((kLastCode >> 8) + 1);
  // U+4E2D lies in block 0x4e at place 0x2d. Blocks are made when first needed and stay where they
  // are, so the returned reference remains valid.
  auto& block = blocks[code >> 8];
  if (!block) block = std::make_unique<Block>();
  auto& shape = (*block)[code & 0xff];
  // `find` never returns `kNone`, so even a character that no font has is searched for once per
  // style.
  if (shape.font == kNone) shape = find(code, bold, language);
  return shape;
}

std::optional<Faces::Shape> Faces::findIn(size_t font, char32_t code) {
  auto face = open(font);
  auto glyph = face ? FT_Get_Char_Index(face, code) : 0;
  // Glyph 0 is the font's sign for a missing character, so it counts as not found. Unscaled
  // loading gives font units: 600 of 1000 become 0.6, and in the Arabic font 0.6 * 1.35 = 0.81.
  if (!glyph || FT_Load_Glyph(face, glyph, FT_LOAD_NO_SCALE)) return {};
  auto length = [face, scale = files_[font].scale](FT_Pos units) {
    return static_cast<float>(units) / static_cast<float>(face->units_per_EM) * scale;
  };
  auto& metrics = face->glyph->metrics;
  Shape shape{static_cast<uint16_t>(font), static_cast<uint16_t>(glyph), length(metrics.horiAdvance)};
  if (isMark(code)) {
    shape.advance = 0;
    shape.middle = length(metrics.horiBearingX + metrics.width / 2);
  }
  return shape;
}

Faces::Shape Faces::find(char32_t code, bool bold, Fonts::Han language) {
  size_t weight = bold ? perWeight : 0;
  // Regular Latin comes again at the end, for characters that the bold fonts lack.
  for (size_t font :
       {weight + latin, weight + arabic, weight + han + static_cast<size_t>(language), size_t{latin}})
    if (auto shape = findIn(font, code)) return *shape;
  listOthers();
  for (size_t font = perWeight * 2; font < files_.size(); ++font)
    if (auto shape = findIn(font, code)) return *shape;
  return {latin, 0, 0.6f};
}

// Players write in every script, so every font of the family helps out.
void Faces::listOthers() {
  if (std::exchange(othersListed_, true)) return;
  std::vector<std::string> paths;
  std::error_code none;
  for (auto& entry : std::filesystem::directory_iterator(kFolder, none)) {
    auto name = entry.path().filename().string();
    if (name.starts_with("NotoSans") && name.ends_with("-Regular.ttf"))
      paths.push_back(entry.path().string());
  }
  // A folder is listed in no certain order; sorting makes the same font win each time.
  std::sort(paths.begin(), paths.end());
  for (auto& path : paths) files_.push_back({path});
}

Faces::Picture Faces::draw(uint32_t font, uint32_t glyph, float size, float shift) {
  auto face = open(font);
  // FreeType counts in 64ths of a point, and at 72 dpi a point is a pixel: size 18 with scale 1 is
  // passed as 1152.
  if (!face || FT_Set_Char_Size(face, 0, std::lround(size * files_[font].scale * 64), 72, 72) ||
      FT_Load_Glyph(face, glyph, FT_LOAD_TARGET_LIGHT | FT_LOAD_NO_BITMAP))
    return {};
  auto slot = face->glyph;
  FT_Outline_Translate(&slot->outline, std::lround(shift * 64), 0);
  if (FT_Render_Glyph(slot, FT_RENDER_MODE_NORMAL)) return {};
  auto& bitmap = slot->bitmap;
  Picture picture{
      slot->bitmap_left, slot->bitmap_top, static_cast<int>(bitmap.width), static_cast<int>(bitmap.rows), {}};
  for (int y = 0; y < picture.height; ++y) {
    // A row in the bitmap can be longer than the picture is wide, so rows are copied one by one,
    // without their padding.
    auto row = bitmap.buffer + y * bitmap.pitch;
    picture.alpha.insert(picture.alpha.end(), row, row + picture.width);
  }
  return picture;
}
