// The window, or without a display its stand-in in memory. Gives the input in units of the stage.
#pragma once

#include "engine/Canvas.h"
#include "engine/Input.h"
#include "engine/Png.h"

class Window {
 public:
  struct Options {
    std::string title = "Palisade";
    std::string icon;  // a picture; empty: the system's own
    int width = 1440, height = 960;
    bool fitted = false;  // not larger than the screen has room for
    bool hidden = false;  // no window even where there is a display
  };
  Window(const Options& options, Canvas& canvas);
  ~Window();

  bool visible() const;  // false: the stand-in
  // What happened since the last call, in order.
  std::vector<InputEvent> events();
  void show();             // draws the canvas's frame
  Bitmap picture() const;  // the canvas's frame as it would be shown
  Size size() const;       // in pixels
  void resize(int width, int height);
  void setResolution(float part);  // 0.5: half as many pixels in each direction, for slow devices

  std::string clipboard() const;
  void setClipboard(const std::string& text);
  void typeHere(std::optional<Box> field);  // the phone's keyboard comes up, and goes with nothing

 private:
  struct Impl;
  std::unique_ptr<Impl> impl_;
};
