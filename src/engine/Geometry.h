// Points, sizes, boxes and colours. Lengths are units of the stage, y grows downwards.
#pragma once

#include "std.h"

struct Point {
  float x = 0, y = 0;
  friend Point operator+(Point a, Point b) { return {a.x + b.x, a.y + b.y}; }
  friend Point operator-(Point a, Point b) { return {a.x - b.x, a.y - b.y}; }
  friend Point operator*(Point a, float f) { return {a.x * f, a.y * f}; }
  friend bool operator==(Point, Point) = default;
};

struct Size {
  float w = 0, h = 0;
  friend bool operator==(Size, Size) = default;
};

struct Box {
  float x = 0, y = 0, w = 0, h = 0;

  float right() const { return x + w; }
  float bottom() const { return y + h; }
  Point at() const { return {x, y}; }
  Size size() const { return {w, h}; }
  Point centre() const { return {x + w / 2, y + h / 2}; }
  bool holds(Point p) const { return p.x >= x && p.y >= y && p.x < right() && p.y < bottom(); }
  bool empty() const { return w <= 0 || h <= 0; }
  Box grown(float by) const { return {x - by, y - by, w + 2 * by, h + 2 * by}; }
  // The part that both cover; empty if there is none.
  Box common(Box o) const {
    float l = std::max(x, o.x), t = std::max(y, o.y);
    return {l, t, std::max(0.f, std::min(right(), o.right()) - l),
            std::max(0.f, std::min(bottom(), o.bottom()) - t)};
  }
  friend bool operator==(Box, Box) = default;
};

struct Margins {
  float left = 0, top = 0, right = 0, bottom = 0;
};

struct Colour {
  float r = 1, g = 1, b = 1, a = 1;

  // 0xRRGGBB, as a designer writes it.
  static constexpr Colour rgb(uint32_t hex, float alpha = 1) {
    auto part = [hex](int shift) { return static_cast<float>((hex >> shift) & 0xffu) / 255.f; };
    return {part(16), part(8), part(0), alpha};
  }
  constexpr Colour faded(float by) const { return {r, g, b, a * by}; }
  // Part of the way to another colour.
  constexpr Colour towards(Colour c, float part) const {
    return {r + (c.r - r) * part, g + (c.g - g) * part, b + (c.b - b) * part, a + (c.a - a) * part};
  }
  // Only light and shade are left of it, on the warm grey of what can't be used.
  constexpr Colour greyed() const {
    float light = 0.3f * r + 0.59f * g + 0.11f * b;
    return {std::min(1.f, light * 1.0452f), light * 0.994f, light * 0.9088f, a};
  }
  friend constexpr Colour operator*(Colour c, Colour d) {
    return {c.r * d.r, c.g * d.g, c.b * d.b, c.a * d.a};
  }
  friend bool operator==(Colour, Colour) = default;
};

namespace colours {
inline constexpr Colour white{}, clear{1, 1, 1, 0}, black{0, 0, 0, 1};
}
