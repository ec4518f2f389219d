// Shows frames in a window of the system: with the graphics card, or drawn in memory where there is none.
#pragma once

#include "engine/CanvasFrame.h"

struct SDL_Window;
struct SDL_Renderer;
struct SDL_Texture;

class Renderer {
 public:
  explicit Renderer(SDL_Window* window);  // throws if the window can't be drawn to
  ~Renderer();

  // How many pixels are drawn, in each direction, of those that the window has; the rest is stretched.
  float resolution = 1;
  std::pair<int, int> size() const;  // of what is drawn
  void show(const Canvas::Frame& frame);
  void drawTriangles(const Canvas::Frame& frame);  // hands them over; nobody sees them yet

 private:
  struct Free {
    void operator()(SDL_Texture* texture) const;
  };
  using Texture = std::unique_ptr<SDL_Texture, Free>;

  void drawSmaller(const Canvas::Frame& frame);
  SDL_Texture* upload(const Canvas::Frame& frame, uintptr_t id);
  SDL_Texture* uploadPage(GlyphAtlas::Page& page, Texture& texture);

  SDL_Renderer* renderer_;
  bool inMemory_ = false;
  std::unordered_map<uintptr_t, Texture> textures_;
  std::vector<uint16_t> indices_;  // of the command that is drawn
};
