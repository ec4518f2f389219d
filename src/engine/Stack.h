// Containers that place their children. Hidden children take no space.
#pragma once

#include "engine/Node.h"

// One after the other, down or across. A child without a wish of its own shares what is left over.
class Stack : public Node {
 public:
  enum Way { down, across };
  explicit Stack(Parent parent, Way way = down, Box place = {}, float spacing = 8, Margins margins = {})
      : Node(parent, place), way(way), spacing(spacing), margins(margins) {}

  Way way;
  float spacing;
  Margins margins;
  bool stretch = true;  // children without a size of their own fill the other direction

  Size wish(float width) const override;

 protected:
  void arrange() override;

 private:
  Size childSize(const Node& child, Size room) const;
};

// Rows of equal cells, filled from the left.
class Grid : public Node {
 public:
  explicit Grid(Parent parent, Size cell, Box place = {}, Size spacing = {8, 8}, Margins margins = {})
      : Node(parent, place), cell(cell), spacing(spacing), margins(margins) {}

  Size cell, spacing;
  Margins margins;

  int columns(float width) const;
  Size wish(float width) const override;

 protected:
  void arrange() override;
};
