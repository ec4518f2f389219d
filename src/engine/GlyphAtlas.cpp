/*
 * Packs the pictures of letters and round corners into square pages and finds them again by a
 * number made from their measures. `find` and `corner` look up that key and on a miss make the
 * picture and pass it to `add`, which gets its place from `shelf`. Pages fill from top to bottom
 * with shelves, and shelves from left to right. Single pictures are not removed: `tidy` drops
 * everything at once, so references and page numbers from before it must not be used afterwards.
 */
#include "engine/GlyphAtlas.h"

namespace {
constexpr size_t kMostPages = 8;
constexpr int kWhite = 4;          // pixels, in each direction, of the white corner
constexpr float kEachRadius = 32;  // larger ones are drawn for every fourth
}  // namespace

void GlyphAtlas::tidy() {
  if (pages.size() <= kMostPages) return;
  pages.clear();
  glyphs_.clear();
  // These entries point into `glyphs_`, so both must be emptied together.
  recent_ = {};
  corners_.clear();
  shelves_.clear();
  // A full page is pretended, so that the next call of `shelf` starts a new one.
  bottom_ = side;
}

GlyphAtlas::Shelf& GlyphAtlas::shelf(int width, int height) {
  for (auto& shelf : shelves_)
    if (height <= shelf.height && shelf.height <= height + height / 4 + 2 && shelf.right + width <= side)
      return shelf;
  if (bottom_ + height > side) {
    auto& page = pages.emplace_back();
    for (int y = 0; y < kWhite; ++y) std::fill_n(page.alpha.begin() + y * side, kWhite, uint8_t{255});
    bottom_ = kWhite + 1;
  }
  shelves_.push_back({static_cast<uint32_t>(pages.size() - 1), bottom_, height, 0});
  bottom_ += height;
  return shelves_.back();
}

const GlyphAtlas::Glyph& GlyphAtlas::find(uint32_t font, uint32_t glyph, float size, float shift) {
  // Size and shift count in 64ths of a pixel, so size 18 is 1152. The shift must stay below four
  // pixels to fit its eight bits in the key.
  auto steps = static_cast<uint64_t>(size * 64 + 0.5f), shiftSteps = static_cast<uint64_t>(shift * 64 + 0.5f);
  const uint64_t key = uint64_t{font} << 48 | uint64_t{glyph} << 32 | shiftSteps << 24 | steps;
  constexpr uint64_t kScatter = 0x9E3779B97F4A7C15;
  // The top ten bits of the product choose one of 1024 places. A clash merely replaces the entry
  // there, since the whole key is compared before it is used.
  auto& [lastKey, last] = recent_[key * kScatter >> 54];
  if (last && lastKey == key) return *last;

  auto [place, isNew] = glyphs_.try_emplace(key);
  // A glyph without a picture, such as a space, is stored too, so it is not drawn again on the
  // next call.
  if (isNew) place->second = add(faces_.draw(font, glyph, size, shift));
  lastKey = key;
  last = &place->second;
  return *last;
}

const GlyphAtlas::Glyph& GlyphAtlas::corner(float radius, float line, float blur) {
  float step = radius > kEachRadius ? 4 : 1;
  // Radius 10.2 is drawn as 11, and 33 as 36 because of the steps of four. The radius must be
  // above zero, as `zoom` divides by it.
  float drawn = std::min(std::max(1.f, std::ceil(radius / step - 0.01f) * step), largestCorner);
  float zoom = drawn / radius;
  auto quarters = static_cast<uint64_t>(std::lround(std::min(line * zoom, drawn) * 4));
  float around = std::clamp(std::round(blur * zoom), 1.f, largestCorner);
  // `around` is at least 1 even without blur, so the lowest bit keeps a sharp corner apart from a
  // slightly blurred one.
  auto [place, isNew] = corners_.try_emplace(static_cast<uint64_t>(drawn) << 32 | quarters << 16 |
                                             static_cast<uint64_t>(around) << 1 | (blur > 0));
  auto& found = place->second;
  if (!isNew) return found;

  // One pixel more than is shown, for those that are mixed with their neighbours.
  int side = static_cast<int>(drawn + around) + 1;
  Faces::Picture picture{-static_cast<int>(around), static_cast<int>(around), side, side, {}};
  float inner = drawn - static_cast<float>(quarters) / 4;
  auto fromCentre = [&](int pixel) {
    return std::max(0.f, drawn + around - static_cast<float>(pixel) - 0.5f);
  };
  for (int y = 0; y < side; ++y)
    for (int x = 0; x < side; ++x) {
      float distance = std::hypot(fromCentre(x), fromCentre(y)), out = distance - drawn;
      // A sharp edge fades within one pixel and is half covered on the arc itself. A blur falls
      // from 1 at the arc to 0 at `around`; squared, it is 0.25 halfway.
      float light = std::clamp(blur > 0 ? 1 - out / around : 0.5f - out, 0.f, 1.f);
      if (blur > 0) light *= light;
      // Cuts out the inside for an outline: radius 10 with a line of 2 keeps what lies beyond 8.
      // Zero quarters mean a filled corner.
      if (quarters > 0) light = std::min(light, std::clamp(distance - inner + 0.5f, 0.f, 1.f));
      picture.alpha.push_back(static_cast<uint8_t>(light * 255 + 0.5f));
    }
  found = add(picture);
  float extra = 1.f / GlyphAtlas::side;
  found.box.w = found.box.h = drawn + around;
  // Leaves the extra pixel out of the shown part, to match the box, while it stays in the page for
  // mixing.
  found.to = found.to - Point{extra, extra};
  return found;
}

GlyphAtlas::Glyph GlyphAtlas::add(const Faces::Picture& picture) {
  if (picture.alpha.empty() || picture.width >= side || picture.height >= side) return {};
  // A gap keeps neighbours from shining through.
  auto& shelf = this->shelf(picture.width + 1, picture.height + 1);
  auto& page = pages[shelf.page];
  for (int y = 0; y < picture.height; ++y)
    std::copy_n(picture.alpha.begin() + y * picture.width, picture.width,
                page.alpha.begin() + (shelf.top + y) * side + shelf.right);
  // Widens the range of changed rows to include this picture; `changedTo` is the row after the
  // last one.
  page.changedFrom = std::min(page.changedFrom, shelf.top);
  page.changedTo = std::max(page.changedTo, shelf.top + picture.height);
  auto part = [](int pixels) { return static_cast<float>(pixels) / side; };
  auto real = [](int pixels) { return static_cast<float>(pixels); };
  Glyph added{shelf.page,
              {real(picture.left), real(-picture.top), real(picture.width), real(picture.height)},
              {part(shelf.right), part(shelf.top)},
              {part(shelf.right + picture.width), part(shelf.top + picture.height)}};
  shelf.right += picture.width + 1;
  return added;
}
