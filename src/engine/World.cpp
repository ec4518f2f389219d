/*
 * Maps between world and screen, and keeps things placed, sorted and pressable under a layer's
 * camera. toScreen() and toWorld() are inverses and both flip y, since the screen's y grows
 * downwards; the view functions build on them.
 */
#include "engine/World.h"

#include "engine/Pointer.h"

float Camera::scale(Box screen) const {
  // The smaller scale wins, so both half extents fit. In a box of 1440 by 960, a halfHeight of 5
  // gives 96 and a halfWidth of 10 gives 72, so 72 is used.
  float high = screen.h / (2 * halfHeight);
  return halfWidth > 0 ? std::min(high, screen.w / (2 * halfWidth)) : high;
}

Point Camera::toScreen(Point world, Box screen) const {
  Point from = world - centre - shake;
  return screen.centre() + Point{from.x, -from.y} * scale(screen);
}

Point Camera::toWorld(Point onScreen, Box screen) const {
  Point from = (onScreen - screen.centre()) * (1 / scale(screen));
  return centre + shake + Point{from.x, -from.y};
}

Point Camera::toView(Point world, Box screen) const {
  Point p = toScreen(world, screen);
  return {(p.x - screen.x) / screen.w, (screen.bottom() - p.y) / screen.h};
}

Point Camera::fromView(Point view, Box screen) const {
  return toWorld({screen.x + view.x * screen.w, screen.bottom() - view.y * screen.h}, screen);
}

void Layer::sortByDepth() {
  auto deeper = [](const Node* a, const Node* b) {
    auto depth = [](const Node* node) {
      auto* thing = dynamic_cast<const Thing*>(node);
      // Nodes that are no Thing count as depth 0.
      return thing ? thing->depth : 0;
    };
    return depth(a) > depth(b);
  };
  sortChildren(deeper);
}

Thing::Thing(Parent parent, std::string picture, Size size)
    : Node(parent), size(size), picture(std::move(picture)) {}

Point Thing::inWorld() const {
  auto* above = dynamic_cast<const Thing*>(parent());
  return above ? above->inWorld() + at : at;
}

void Thing::moveTo(Node& parent) {
  Point here = inWorld();
  Node::moveTo(parent, false);
  // With its own offset cleared, inWorld() gives the new parent's place alone. From (5, 5) to a
  // parent at (3, 1), the offset becomes (2, 4).
  at = {};
  at = here - inWorld();
}

// Its place follows the camera at every question, so nothing has to be laid out when the camera moves.
Box Thing::boxNow() const {
  const Layer& here = layer();
  Size screen = here.box().size();
  Box view{0, 0, screen.w, screen.h};
  float scale = here.camera.scale(view);
  Size on{size.w * scale, size.h * scale};
  auto* above = dynamic_cast<const Thing*>(parent());
  Point centre = here.camera.toScreen(inWorld(), view);
  // Below another thing the box counts from that thing's box, not from the layer's.
  if (above) {
    Size around = above->box().size();
    centre = Point{around.w / 2, around.h / 2} + Point{at.x, -at.y} * scale;
  }
  return {centre.x - on.w / 2, centre.y - on.h / 2, on.w, on.h};
}

void Thing::onRelease(Touch& touch) {
  if (pressed && hit(touch.at)) pressed(touch);
}

void Thing::draw(Canvas& canvas) {
  Size on = box().size();
  if (tint.a > 0) canvas.picture(picture, {0, 0, on.w, on.h}, tint);
}
