// The light sheet on which a message lies over everything else. No press goes through it.
#pragma once

#include "engine/Canvas.h"
#include "engine/Node.h"

class PopupSheet : public Node {
 public:
  using Node::Node;
  bool solid() const override { return true; }

 protected:
  void draw(Canvas& canvas) override { look::sheet(canvas, box().size()); }
};
