/*
 * Draws the trail in short pieces from the head backwards, each placed by its distance along the
 * edges, and then the light itself on top.
 */
#include "engine/AnimTrail.h"

namespace {

// The place after a way of that length from the first corner.
Point along(Box way, float distance) {
  if (distance < way.w) return {way.x + distance, way.y};
  distance -= way.w;
  if (distance < way.h) return {way.right(), way.y + distance};
  distance -= way.h;
  if (distance < way.w) return {way.right() - distance, way.bottom()};
  return {way.x, way.bottom() - (distance - way.w)};
}

}  // namespace

void AnimTrail::draw(Canvas& canvas) {
  Size size = box().size();
  Box way = Box{0, 0, size.w, size.h}.grown((shrinkRatio - 1) * std::min(size.w, size.h));
  float round = 2 * (way.w + way.h), speed = 2 * (size.w + size.h) / totalTime;
  // An empty way has to end here, before the division by its length in fmod.
  if (way.empty()) return;
  constexpr float kStep = 6, kFades = 3;  // units; seconds after a whole round
  float gone = std::min(timer_ * speed, round), head = std::fmod(timer_ * speed, round);
  auto behind = [&](float by) { return along(way, std::fmod(head - by + round, round)); };
  for (float by = 0; by < gone; by += kStep) {
    // For a round of 3 seconds, a piece 1.5 seconds old has 0.75 left, drawn as 0.56.
    float left = 1 - by / speed / (totalTime + kFades);
    Point from = behind(by), to = behind(std::min(by + kStep, gone));
    // A piece that goes round a corner would cut it off slantwise, so it is left out.
    bool isCorner = from.x != to.x && from.y != to.y;
    if (!isCorner) canvas.line(from, to, colour.faded(left * left), 3);
  }
  Point at = along(way, head);
  canvas.disc(at, 9, colour.faded(0.3f));
  canvas.disc(at, 4.5f, colours::white);
}
