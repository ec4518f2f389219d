/*
 * Moves and zooms the camera over the map. Wheel and fingers only set a target size and a focus
 * through zoomTo; frame then eases the camera towards them. Every change of the camera ends in
 * keepInside, so the view stays within the map.
 */
#include "worldmap/CtlRTSZoom.h"

void CtlRTSZoom::fit(Size screen) {
  if (screen.w <= 0 || screen.h <= 0) return;
  screen_ = screen;
  zoomTo(targetSize_, focus_);
  // Cut at once, not eased, so that a new screen shape never shows past the sides: at 2400 by 1080
  // the limit is 2048 * 1080 / 2400 = 921.6, below maxSize.
  camera.halfHeight = std::min(camera.halfHeight, map.w / 2 * screen.h / screen.w);
  keepInside();
}

void CtlRTSZoom::pan(Point by) {
  camera.centre = camera.centre - Point{by.x, -by.y} * (1 / camera.scale(view()));
  keepInside();
}

void CtlRTSZoom::scroll(float steps, Point at) {
  constexpr float kStep = 30;
  zoomTo(targetSize_ + steps * kStep, at);
}

void CtlRTSZoom::pinch(float apart, Point at) {
  constexpr float kRatio = 10;  // of this only the part counts that is eased until the next frame
  zoomTo(camera.halfHeight - apart * kRatio, at);
}

// On a long screen the map's width is seen before its height.
void CtlRTSZoom::zoomTo(float size, Point at) {
  float most = std::min(maxSize, map.w / 2 * screen_.h / screen_.w);
  targetSize_ = std::clamp(size, std::min(minSize, most), most);
  focus_ = at;
}

void CtlRTSZoom::frame(float dt) {
  constexpr float kSpeed = 5;
  if (camera.halfHeight == targetSize_) return;
  Point before = camera.toWorld(focus_, view());
  // A frame of 0.016 s covers 8% of what is left. The limit of 1 keeps a long frame from
  // overshooting.
  camera.halfHeight += (targetSize_ - camera.halfHeight) * std::min(1.f, dt * kSpeed);
  if (std::abs(targetSize_ - camera.halfHeight) < 0.5f) camera.halfHeight = targetSize_;
  // Moves the centre by as much as the zoom shifted the focus, so that this point stays put unless
  // keepInside has to correct it.
  camera.centre = camera.centre + before - camera.toWorld(focus_, view());
  keepInside();
}

void CtlRTSZoom::keepInside() {
  auto inside = [](float centre, float half, float edge) {
    // Where the view is larger than the map, the range shrinks to 0 and the map is centred.
    return std::clamp(centre, -std::max(0.f, edge - half), std::max(0.f, edge - half));
  };
  float high = camera.halfHeight, wide = high * screen_.w / screen_.h;
  camera.centre = {inside(camera.centre.x, wide, map.w / 2), inside(camera.centre.y, high, map.h / 2)};
}
