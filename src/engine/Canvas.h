// What nodes draw with: shapes, pictures and text, in the units of the node that draws.
#pragma once

#include "engine/Fonts.h"

class Pictures;

// How much of a picture is shown (0..1), and from where.
struct Fill {
  enum Way { across, up, round, dissolve } way = across;  // `dissolve`: in soft clouds, here and there
  float amount = 1;
};

// How something stands out from its place: what animations change.
struct Pose {
  Point move;
  float scale = 1;
  float turn = 0;  // degrees, clockwise
  Colour tint;
  float wide = 1;  // its width alone, for what turns over
};

class Canvas {
 public:
  // What a whole screen shows, in units: at least 960 x 640, and more in the direction in which it is longer.
  static constexpr Size least{960, 640};
  Size stage() const;

  Canvas(Fonts& fonts, Pictures& pictures);
  ~Canvas();

  void clear();  // a new frame begins: nothing is drawn yet

  void box(Box where, Colour colour, float round = 0);
  void shade(Box where, Colour top, Colour bottom, float round = 0);
  void frame(Box where, Colour colour, float thickness = 1, float round = 0);
  // Soft: full below the box, gone at `blur` around it. Drawn before what casts it.
  void shadow(Box where, float round, float blur, Colour colour = {0, 0, 0, 0.35f});
  void line(Point from, Point to, Colour colour, float thickness = 1);
  // Part of a ring; the angles are degrees, clockwise from its top.
  void arc(Point centre, float radius, float from, float to, Colour colour, float thickness = 1);
  void triangle(Point a, Point b, Point c, Colour colour);
  void disc(Point centre, float radius, Colour colour);
  // A missing picture is a coloured tile with its name; "" and "none" draw nothing.
  void picture(std::string_view name, Box where, Colour tint = {}, Fill fill = {});
  void text(const TextLayout& layout, Point at, Colour tint = {});

  // Between begin and end everything is drawn in a place of its own, in that pose about its centre. `grey` leaves
  // only light and shade. Pairs nest.
  void begin(Box place, const Pose& pose = {}, bool grey = false);
  void end();
  // From here on x grows to the left, from the right edge of the place, as in what lies inside it. Shapes change
  // sides; pictures and letters are only drawn elsewhere, and stay as they are.
  void mirror(bool on);
  // Between clip and unclip only what lies inside the box is drawn.
  void clip(Box where);
  void unclip();

  struct Frame;  // the triangles, for the window
  Frame& frame() { return *frame_; }

 private:
  void missing(std::string_view name, Box where, Colour tint, Fill fill);

  std::unique_ptr<Frame> frame_;
};
