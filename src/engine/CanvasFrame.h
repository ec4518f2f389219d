// What canvas and window share: the triangles of a frame in pixels of the window, and their textures.
#pragma once

#include "engine/Canvas.h"
#include "engine/GlyphAtlas.h"

struct ImDrawList;
struct ImDrawListSharedData;

struct Canvas::Frame {
  Frame(Fonts& fonts, Pictures& pictures);
  ~Frame();

  void start();
  void fit(int width, int height);  // the stage fills a window of this size; begins a new frame
  Point toStage(Point pixel) const { return pixel * (1 / scale); }

  static constexpr std::array<uint8_t, 4> kGround{11, 14, 19, 255};  // where nothing is drawn

  // The texture of a draw command. Pages of letters have one byte for a pixel, pictures four.
  struct Texture {
    int width = 0, height = 0, bytes = 0;
    const uint8_t* pixels = nullptr;
  };
  static constexpr uintptr_t kFirstPicture = 1 << 16;
  static uintptr_t pictureId(uint32_t number, uint32_t halvings, bool grey) {
    return kFirstPicture + number * 16 + std::min(halvings, 7u) * 2 + grey;
  }
  Texture texture(uintptr_t id) const;

  Fonts& fonts;
  Pictures& pictures;
  std::unique_ptr<ImDrawListSharedData> shared;
  std::unique_ptr<ImDrawList> list;
  int width = 960, height = 640;
  float scale = 1;  // pixels to a unit
  Size stage = least;

  // Where drawing stands: begin() puts one on top of the other.
  struct Place {
    Point corner;       // in the window
    float density = 1;  // pixels to a unit
    float cos = 1, sin = 0;
    Colour tint = {};
    bool grey = false;
    Colour shown(Colour colour) const { return grey ? (colour * tint).greyed() : colour * tint; }
    int clips = 1;    // boxes that clipped when it began
    float width = 0;  // in units
    bool mirrored = false;
    Point facing(Point p) const { return mirrored ? Point{width - p.x, p.y} : p; }
    Box facing(Box b) const { return mirrored ? Box{width - b.right(), b.y, b.w, b.h} : b; }
    float wide = 1;
    Point middle = {};  // in the window
    int first = 0;      // of its vertices
    bool isTurned() const { return sin != 0 || cos < 0; }
  };
  std::vector<Place> places;
  bool isCrisp() const;  // shapes keep to whole pixels
};
