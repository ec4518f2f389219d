// A dark plate, on which words are read before the city and its pictures.
#pragma once

#include "engine/Look.h"
#include "engine/Node.h"

class Plate : public Node {
 public:
  using Node::Node;

 protected:
  void draw(Canvas& canvas) override { look::plate(canvas, box().size()); }
};
