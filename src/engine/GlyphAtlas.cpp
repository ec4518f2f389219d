#include "engine/GlyphAtlas.h"

namespace {
constexpr size_t kMostPages = 8;
constexpr int kCorner = 4;
}  // namespace

void GlyphAtlas::tidy() {
  if (pages.size() <= kMostPages) return;
  pages.clear();
  glyphs_.clear();
  shelves_.clear();
  bottom_ = side;
}

GlyphAtlas::Shelf& GlyphAtlas::shelf(int width, int height) {
  for (auto& shelf : shelves_)
    if (height <= shelf.height && shelf.height <= height + height / 4 + 2 && shelf.right + width <= side)
      return shelf;
  if (bottom_ + height > side) {
    auto& page = pages.emplace_back();
    for (int y = 0; y < kCorner; ++y) std::fill_n(page.alpha.begin() + y * side, kCorner, uint8_t{255});
    bottom_ = kCorner + 1;
  }
  shelves_.push_back({static_cast<uint32_t>(pages.size() - 1), bottom_, height, 0});
  bottom_ += height;
  return shelves_.back();
}

const GlyphAtlas::Glyph& GlyphAtlas::find(uint32_t font, uint32_t glyph, float size, float shift) {
  auto steps = static_cast<uint64_t>(std::lround(size * 64)),
       shiftSteps = static_cast<uint64_t>(std::lround(shift * 64));
  auto [place, isNew] =
      glyphs_.try_emplace(uint64_t{font} << 48 | uint64_t{glyph} << 32 | shiftSteps << 24 | steps);
  auto& found = place->second;
  if (!isNew) return found;

  auto picture = faces_.draw(font, glyph, size, shift);
  if (picture.alpha.empty() || picture.width >= side || picture.height >= side) return found;
  // A gap keeps neighbours from shining through.
  auto& shelf = this->shelf(picture.width + 1, picture.height + 1);
  auto& page = pages[shelf.page];
  for (int y = 0; y < picture.height; ++y)
    std::copy_n(picture.alpha.begin() + y * picture.width, picture.width,
                page.alpha.begin() + (shelf.top + y) * side + shelf.right);
  page.changedFrom = std::min(page.changedFrom, shelf.top);
  page.changedTo = std::max(page.changedTo, shelf.top + picture.height);
  auto part = [](int pixels) { return static_cast<float>(pixels) / side; };
  auto real = [](int pixels) { return static_cast<float>(pixels); };
  found = {shelf.page,
           {real(picture.left), real(-picture.top), real(picture.width), real(picture.height)},
           {part(shelf.right), part(shelf.top)},
           {part(shelf.right + picture.width), part(shelf.top + picture.height)}};
  shelf.right += picture.width + 1;
  return found;
}
