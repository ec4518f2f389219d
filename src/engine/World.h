// What lies below the panels: the city and the map. Layers of things
// with places in a world whose y points up, each layer seen by a camera.
#pragma once

#include "engine/Node.h"

class Camera {
 public:
  explicit Camera(float halfHeight = 5, float halfWidth = 0) : halfHeight(halfHeight), halfWidth(halfWidth) {}

  Point centre;
  float halfHeight, halfWidth;  // of what is seen at least, in units of the world
  Point shake;                  // moves the picture, not the centre

  // The screen here is the box through which the layer is seen.
  Point toScreen(Point world, Box screen) const;
  Point toWorld(Point onScreen, Box screen) const;
  Point toView(Point world, Box screen) const;  // 0..1 from the left and from the bottom
  Point fromView(Point view, Box screen) const;
  float scale(Box screen) const;  // screen units for one of the world
};

class Layer : public Node {
 public:
  explicit Layer(Parent parent, Camera& camera) : Node(parent), camera(camera) { upright_ = true; }

  Camera& camera;

  Point toScreen(Point world) const { return camera.toScreen(world, rect()); }
  Point toWorld(Point onScreen) const { return camera.toWorld(onScreen, rect()); }

 protected:
  void onFrame(float) override { sortByDepth(); }

 private:
  void sortByDepth();
};

// Something in a world: a building, a march, a city. Hangs below a layer or
// below another thing, whose place it then follows. Widgets can hang below it.
class Thing : public Node {
 public:
  explicit Thing(Parent parent, std::string picture = {}, Size size = {1, 1});

  Point at;  // of its centre, from its parent's
  Size size;
  float depth = 0;  // what is deeper lies below
  std::string picture;
  Colour tint;
  std::function<void(Touch&)> pressed;  // on release over it, and not after a drag

  Point inWorld() const;
  Layer& layer() const { return above<Layer>(); }
  // Hangs it below another thing or layer and keeps its place in the world.
  void moveTo(Node& parent);

  bool solid() const override { return pressed != nullptr; }
  void onRelease(Touch& touch) override;

 protected:
  Box boxNow() const override;
  void draw(Canvas& canvas) override;
};
