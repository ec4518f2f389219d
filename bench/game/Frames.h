// How long the main thread works for a frame, up to the last triangle that SDL gets.
#pragma once

#include <SDL.h>

#include "bench/Worked.h"
#include "engine/Platform.h"
#include "engine/Renderer.h"

// A window that nobody sees.
class Unseen {
 public:
  Unseen() {
    SDL_SetHint(SDL_HINT_VIDEODRIVER, "offscreen");
    SDL_InitSubSystem(SDL_INIT_VIDEO);
    window_ = SDL_CreateWindow("", 0, 0, 960, 640, 0);
    renderer_.emplace(window_);
  }
  ~Unseen() {
    renderer_.reset();
    SDL_DestroyWindow(window_);
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
  void take(const Canvas::Frame& frame) { renderer_->drawTriangles(frame); }
  void present() { SDL_RenderPresent(SDL_GetRenderer(window_)); }

 private:
  SDL_Window* window_;
  std::optional<Renderer> renderer_;
};
