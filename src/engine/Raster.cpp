#include "engine/Raster.h"

#include <imgui/imgui.h>

namespace {

// What changes evenly over a triangle: place in the texture (in its pixels) and colour (0 to 255).
struct Values {
  std::array<float, 6> of{};
  float u() const { return of[0]; }
  float v() const { return of[1]; }
};
struct Corner {
  float x, y;
  Values values;
};

int toByte(float value) { return static_cast<int>(std::clamp(value, 0.f, 255.f) + 0.5f); }

class Painter {
 public:
  Painter(Bitmap& target, const Canvas::Frame::Texture& texture, ImVec4 clip)
      : target_(target),
        texture_(texture),
        left_(std::max(clip.x, 0.f)),
        top_(std::max(clip.y, 0.f)),
        right_(std::min(clip.z, static_cast<float>(target.width))),
        bottom_(std::min(clip.w, static_cast<float>(target.height))) {}

  void triangle(const ImDrawVert& a, const ImDrawVert& b, const ImDrawVert& c) {
    std::array<Corner, 3> corners{corner(a), corner(b), corner(c)};
    std::sort(corners.begin(), corners.end(), [](auto& p, auto& q) { return std::tie(p.y, p.x) < std::tie(q.y, q.x); });
    auto& [top, middle, bottom] = corners;
    float area = (middle.x - top.x) * (bottom.y - top.y) - (bottom.x - top.x) * (middle.y - top.y);
    if (!(std::abs(area) > 1e-6f) || !std::isfinite(area)) return;
    for (size_t i = 0; i < 6; ++i) {
      float m = middle.values.of[i] - top.values.of[i], n = bottom.values.of[i] - top.values.of[i];
      alongX_.of[i] = (m * (bottom.y - top.y) - n * (middle.y - top.y)) / area;
      alongY_.of[i] = (n * (middle.x - top.x) - m * (bottom.x - top.x)) / area;
    }
    isPlain_ = a.uv.x == b.uv.x && a.uv.x == c.uv.x && a.uv.y == b.uv.y && a.uv.y == c.uv.y;
    isEven_ = a.col == b.col && a.col == c.col;

    // A pixel belongs to the triangle that holds its middle. Two that share an edge compute it alike, so that no
    // pixel is painted twice or left out.
    for (float y = row(std::max(top.y, top_)); y < std::min(bottom.y, bottom_); ++y) {
      float one = edge(top, bottom, y), other = y < middle.y ? edge(top, middle, y) : edge(middle, bottom, y);
      float from = row(std::max(std::min(one, other), left_)), to = std::min(std::max(one, other), right_);
      if (from >= to) continue;
      Values values;
      for (size_t i = 0; i < 6; ++i)
        values.of[i] = top.values.of[i] + alongX_.of[i] * (from - top.x) + alongY_.of[i] * (y - top.y);
      span(static_cast<int>(from), static_cast<int>(y), static_cast<int>(std::ceil(to - from)), values);
    }
  }

 private:
  Corner corner(const ImDrawVert& v) const {
    auto part = [&](int shift) { return static_cast<float>(v.col >> shift & 0xffu); };
    return {v.pos.x, v.pos.y,
            {{v.uv.x * static_cast<float>(texture_.width), v.uv.y * static_cast<float>(texture_.height), part(0), part(8),
              part(16), part(24)}}};
  }
  static float row(float from) { return std::ceil(from - 0.5f) + 0.5f; }  // the first middle of a pixel from there on
  static float edge(const Corner& from, const Corner& to, float y) {
    return from.x + (to.x - from.x) * ((y - from.y) / (to.y - from.y));
  }

  void span(int x, int y, int count, Values values) {
    uint8_t* pixel = target_.rgba.data() + static_cast<size_t>(y * target_.width + x) * 4;
    if (isPlain_ && isEven_) {
      std::array<uint8_t, 4> colour;
      for (size_t i = 0; i < 4; ++i) colour[i] = static_cast<uint8_t>(toByte(values.of[i + 2]));
      if (colour[3] == 255)
        for (; count > 0; --count, pixel += 4) std::memcpy(pixel, colour.data(), 4);
      else
        for (; count > 0; --count, pixel += 4) blend(pixel, colour[0], colour[1], colour[2], colour[3]);
      return;
    }
    for (; count > 0; --count, pixel += 4) {
      std::array<int, 4> colour;
      for (size_t i = 0; i < 4; ++i) colour[i] = toByte(values.of[i + 2]);
      if (!isPlain_) sample(values.u(), values.v(), colour);
      if (colour[3] > 0) blend(pixel, colour[0], colour[1], colour[2], colour[3]);
      for (size_t i = 0; i < 6; ++i) values.of[i] += alongX_.of[i];
    }
  }

  static void blend(uint8_t* pixel, int r, int g, int b, int alpha) {
    auto mix = [alpha](int under, int over) { return static_cast<uint8_t>((under * (255 - alpha) + over * alpha + 127) / 255); };
    pixel[0] = mix(pixel[0], r);
    pixel[1] = mix(pixel[1], g);
    pixel[2] = mix(pixel[2], b);
  }

  // Multiplies the colour by the texture, mixed from the four pixels around the place.
  void sample(float u, float v, std::array<int, 4>& colour) const {
    constexpr int kWhole = 256;
    int x = static_cast<int>(std::floor((u - 0.5f) * kWhole + 0.5f)), y = static_cast<int>(std::floor((v - 0.5f) * kWhole + 0.5f));
    int partX = x & (kWhole - 1), partY = y & (kWhole - 1);
    x >>= 8, y >>= 8;
    int x0 = std::clamp(x, 0, texture_.width - 1), x1 = std::clamp(x + 1, 0, texture_.width - 1);
    int y0 = std::clamp(y, 0, texture_.height - 1), y1 = std::clamp(y + 1, 0, texture_.height - 1);
    auto at = [&](int column, int line) { return texture_.pixels + static_cast<size_t>(line * texture_.width + column) * static_cast<size_t>(texture_.bytes); };
    const uint8_t *a = at(x0, y0), *b = at(x1, y0), *c = at(x0, y1), *d = at(x1, y1);
    auto mixed = [&](int i) {
      int upper = a[i] * (kWhole - partX) + b[i] * partX, lower = c[i] * (kWhole - partX) + d[i] * partX;
      return (upper * (kWhole - partY) + lower * partY + kWhole * kWhole / 2) / (kWhole * kWhole);
    };
    if (texture_.bytes == 1) {
      colour[3] = (colour[3] * mixed(0) + 127) / 255;
      return;
    }
    for (int i = 0; i < 4; ++i) {
      auto& part = colour[static_cast<size_t>(i)];
      part = (part * mixed(i) + 127) / 255;
    }
  }

  Bitmap& target_;
  const Canvas::Frame::Texture& texture_;
  float left_, top_, right_, bottom_;
  Values alongX_, alongY_;  // how the values change from pixel to pixel
  bool isPlain_ = false;    // no texture
  bool isEven_ = false;     // one colour
};

}  // namespace

Bitmap rasterise(const Canvas::Frame& frame) {
  Bitmap bitmap{frame.width, frame.height, {}};
  bitmap.rgba.resize(static_cast<size_t>(frame.width * frame.height) * 4);
  for (size_t i = 0; i < bitmap.rgba.size(); i += 4) std::memcpy(&bitmap.rgba[i], Canvas::Frame::kBorder.data(), 4);

  auto& list = *frame.list;
  for (auto& command : list.CmdBuffer) {
    auto texture = frame.texture(reinterpret_cast<uintptr_t>(command.GetTexID()));
    Painter painter(bitmap, texture, command.ClipRect);
    auto vertices = list.VtxBuffer.Data + command.VtxOffset;
    auto indices = list.IdxBuffer.Data + command.IdxOffset;
    for (unsigned i = 0; i + 2 < command.ElemCount; i += 3)
      painter.triangle(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
  }
  return bitmap;
}
