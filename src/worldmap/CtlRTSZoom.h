// What can be seen of the real-time map. It is dragged, and zoomed with wheel and fingers, and never shows what lies
// past the map's edges. Lengths on the screen are those of the layer that it looks through.
#pragma once

#include "engine/World.h"

class CtlRTSZoom {
 public:
  static constexpr Size map{4096, 2048};                 // around the world's (0, 0)
  static constexpr float minSize = 375, maxSize = 1024;  // half of the height that is seen

  Camera camera{640};

  void fit(Size screen);  // before all else, and whenever it changes
  void pan(Point by);     // what lies under the finger stays there
  // Both are eased; what lies at the given point stays there. Up zooms out.
  void scroll(float steps, Point at);
  void pinch(float apart, Point at);  // by how much the fingers have moved apart

  void frame(float dt);
  float targetSize() const { return targetSize_; }

 private:
  void zoomTo(float size, Point at);
  void keepInside();
  Box view() const { return {0, 0, screen_.w, screen_.h}; }

  Size screen_{960, 640};
  float targetSize_ = camera.halfHeight;
  Point focus_;
};
