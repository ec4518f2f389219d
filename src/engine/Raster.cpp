/*
 * Paints the triangles of a frame into a bitmap without a graphics card. rasterise() lays down the
 * ground, then gives each command its own Painter, whose triangle() works out how colour and
 * texture place change per pixel, cuts the shape into rows and hands these to span(). That blends
 * over what is already there, so the commands have to run in the order of the list.
 */
#include "engine/Raster.h"

#include <imgui/imgui.h>

namespace {

// What changes evenly over a triangle: place in the texture (in its pixels) and colour (0 to 255).
struct Values {
  std::array<float, 6> of{};
};
struct Corner {
  float x, y;
  Values values;
};

// One in fixed point: the upper 16 bits hold the whole part, the lower 16 the fraction.
constexpr int kOne = 1 << 16;

class Painter {
 public:
  // Cuts the clip to the bitmap. span() checks no bounds, so it relies on these four limits to
  // stay inside `target`.
  Painter(Bitmap& target, const Canvas::Frame::Texture& texture, ImVec4 clip)
      : target_(target),
        texture_(texture),
        left_(std::max(clip.x, 0.f)),
        top_(std::max(clip.y, 0.f)),
        right_(std::min(clip.z, static_cast<float>(target.width))),
        bottom_(std::min(clip.w, static_cast<float>(target.height))) {}

  void triangle(const ImDrawVert& a, const ImDrawVert& b, const ImDrawVert& c) {
    std::array<Corner, 3> corners{corner(a), corner(b), corner(c)};
    std::sort(corners.begin(), corners.end(),
              [](auto& p, auto& q) { return std::tie(p.y, p.x) < std::tie(q.y, q.x); });
    auto& [top, middle, bottom] = corners;
    // Twice the area, with a sign that the slopes below need. Because of the `!`, the test turns
    // away NaN too.
    float area = (middle.x - top.x) * (bottom.y - top.y) - (bottom.x - top.x) * (middle.y - top.y);
    if (!(std::abs(area) > 1e-6f) || !std::isfinite(area)) return;
    for (size_t i = 0; i < 6; ++i) {
      float m = middle.values.of[i] - top.values.of[i], n = bottom.values.of[i] - top.values.of[i];
      // With corners (0, 0), (10, 0) and (0, 10) and a value of 0, 100 and 0 there, `area` is 100,
      // and the value grows by 10 per pixel across and by 0 down.
      alongX_.of[i] = (m * (bottom.y - top.y) - n * (middle.y - top.y)) / area;
      alongY_.of[i] = (n * (middle.x - top.x) - m * (bottom.x - top.x)) / area;
    }
    isPlain_ = a.uv.x == b.uv.x && a.uv.x == c.uv.x && a.uv.y == b.uv.y && a.uv.y == c.uv.y;

    // A pixel belongs to the triangle that holds its middle. Two that share an edge compute it alike, so that
    // no pixel is painted twice or left out.
    for (float y = row(std::max(top.y, top_)); y < std::min(bottom.y, bottom_); ++y) {
      // Here y is at least top.y and less than bottom.y, so the edges chosen are never level and
      // edge() doesn't divide by zero.
      float one = edge(top, bottom, y), other = y < middle.y ? edge(top, middle, y) : edge(middle, bottom, y);
      // Edges at 2.2 and 5.5 give `from` 2.5 and a count of three: pixels 2 to 4. The middle at
      // 5.5 is left to the neighbour.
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
    return {v.pos.x,
            v.pos.y,
            {{v.uv.x * static_cast<float>(texture_.width), v.uv.y * static_cast<float>(texture_.height),
              part(0), part(8), part(16), part(24)}}};
  }
  // The first middle of a pixel from there on.
  static float row(float from) { return std::ceil(from - 0.5f) + 0.5f; }
  static float edge(const Corner& from, const Corner& to, float y) {
    return from.x + (to.x - from.x) * ((y - from.y) / (to.y - from.y));
  }

  // From here on in whole numbers: they are much faster, above all in tests.
  void span(int x, int y, int count, const Values& values) {
    std::array<int, 6> now, step;
    for (size_t i = 0; i < 6; ++i) {
      // Colours get a half so that `>> 16` rounds them; sample() does its own rounding of the
      // texture place.
      now[i] = static_cast<int>(values.of[i] * kOne) + (i < 2 ? 0 : kOne / 2);
      step[i] = static_cast<int>(alongX_.of[i] * kOne);
    }
    uint8_t* pixel = target_.rgba.data() + static_cast<size_t>(y * target_.width + x) * 4;
    // Opaque along the whole row, so what lies below needn't be read or mixed.
    bool isSolid = isPlain_ && now[5] >= 255 * kOne && step[5] == 0;
    for (; count > 0; --count, pixel += 4) {
      int r = now[2] >> 16, g = now[3] >> 16, b = now[4] >> 16;
      if (isSolid) {
        pixel[0] = static_cast<uint8_t>(r);
        pixel[1] = static_cast<uint8_t>(g);
        pixel[2] = static_cast<uint8_t>(b);
      } else {
        int alpha = now[5] >> 16;
        if (!isPlain_) sample(now[0], now[1], r, g, b, alpha);
        pixel[0] = mix(pixel[0], r, alpha);
        pixel[1] = mix(pixel[1], g, alpha);
        pixel[2] = mix(pixel[2], b, alpha);
      }
      for (size_t i = 0; i < 6; ++i) now[i] += step[i];
    }
  }

  static uint8_t mix(int under, int over, int alpha) {
    return static_cast<uint8_t>((under * (255 - alpha) + over * alpha + 127) / 255);
  }

  // Multiplies the colour by the texture, mixed from the four pixels around the place.
  void sample(int u, int v, int& r, int& g, int& b, int& alpha) const {
    // The middle of a texture pixel lies at a half, so a half is taken off first: 3.75 becomes
    // 3.25, that is 832 steps, or pixel 3 with 64 of 256 parts of pixel 4. Left of the first
    // middle x is -1, which column() brings back to 0.
    u = (u - kOne / 2 + 128) >> 8, v = (v - kOne / 2 + 128) >> 8;  // 256 steps to a pixel
    int partX = u & 255, partY = v & 255, x = u >> 8, y = v >> 8;
    auto row = [&](int at) { return std::clamp(at, 0, texture_.height - 1) * texture_.width; };
    auto column = [&](int at) { return std::clamp(at, 0, texture_.width - 1); };
    int x0 = column(x), x1 = column(x + 1), y0 = row(y), y1 = row(y + 1);
    auto mixed = [&](int channel) {
      auto at = [&](int place) { return texture_.pixels[place * texture_.bytes + channel]; };
      int upper = at(y0 + x0) * (256 - partX) + at(y0 + x1) * partX;
      int lower = at(y1 + x0) * (256 - partX) + at(y1 + x1) * partX;
      // The weights across and down multiply to 65536; half of that is added to round.
      return (upper * (256 - partY) + lower * partY + (1 << 15)) >> 16;
    };
    // The last channel is the opacity. With one byte per pixel there is no other, so the colour of
    // the corners stays as it is. At 0 the colour no longer matters, as mix() then returns what
    // was below.
    alpha = alpha * mixed(texture_.bytes - 1) / 255;
    if (texture_.bytes == 1 || alpha == 0) return;
    r = r * mixed(0) / 255;
    g = g * mixed(1) / 255;
    b = b * mixed(2) / 255;
  }

  Bitmap& target_;
  const Canvas::Frame::Texture& texture_;
  float left_, top_, right_, bottom_;
  Values alongX_, alongY_;  // how the values change from pixel to pixel
  bool isPlain_ = false;    // no texture
};

}  // namespace

Bitmap rasterise(const Canvas::Frame& frame) {
  Bitmap bitmap{frame.width, frame.height, {}};
  bitmap.rgba.resize(static_cast<size_t>(frame.width * frame.height) * 4);
  for (size_t i = 0; i < bitmap.rgba.size(); i += 4)
    std::memcpy(&bitmap.rgba[i], Canvas::Frame::kGround.data(), 4);

  auto& list = *frame.list;
  for (auto& command : list.CmdBuffer) {
    // Has to outlive the painter, which keeps a reference to it.
    auto texture = frame.texture(reinterpret_cast<uintptr_t>(command.GetTexID()));
    Painter painter(bitmap, texture, command.ClipRect);
    auto vertices = list.VtxBuffer.Data + command.VtxOffset;
    auto indices = list.IdxBuffer.Data + command.IdxOffset;
    for (unsigned i = 0; i + 2 < command.ElemCount; i += 3)
      painter.triangle(vertices[indices[i]], vertices[indices[i + 1]], vertices[indices[i + 2]]);
  }
  return bitmap;
}
