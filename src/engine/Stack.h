// Containers that place their children. Hidden children take no space.
#pragma once

#include "engine/Node.h"

// Its children follow each other, so it knows which of them can be seen.
class Sequence : public Node {
 public:
  enum Way { down, across };
  Way way;

 protected:
  Sequence(Parent parent, Place place, Way way) : Node(parent, place), way(way) { skips_ = true; }
  Span within(Box seen) const override;

  std::vector<float> ends_;  // of each child, along the way; as large as those of the last layout
};

// One after the other, down or across. A child without a wish of its own shares what is left over.
class Stack : public Sequence {
 public:
  explicit Stack(Parent parent, Way way = down, Place place = {}, float spacing = 8, Margins margins = {})
      : Sequence(parent, place, way), spacing(spacing), margins(margins) {}

  float spacing;
  Margins margins;
  bool stretch = true;  // children without a size of their own fill the other direction

  Size wish(float width) const override;

 protected:
  void arrange() override;

 private:
  Size childSize(const Node& child, Size room) const;
};

// Rows of equal cells, filled from the left. What is left over makes them wider, so that they end where the grid does.
class Grid : public Sequence {
 public:
  explicit Grid(Parent parent, Size cell, Place place = {}, Size spacing = {8, 8}, Margins margins = {})
      : Sequence(parent, place, down), cell(cell), spacing(spacing), margins(margins) {}

  Size cell, spacing;
  Margins margins;

  int columns(float width) const;
  Size wish(float width) const override;

 protected:
  void arrange() override;
};
