// A cubic curve. Its handles are offsets from the ends.
#pragma once

#include "engine/Geometry.h"

struct Bezier {
  Point p0, p1, p2, p3;

  Point GetPointAtTime(float t) const {
    float s = 1 - t;
    return p0 * (s * s * s) + (p0 + p1) * (3 * s * s * t) + (p3 + p2) * (3 * s * t * t) + p3 * (t * t * t);
  }
};
