// A row of a panel's list, on a ground that changes from row to row.
#pragma once

#include "engine/Look.h"
#include "ui/Piece.h"

class ListRow : public Piece {
 public:
  explicit ListRow(Parent parent, float height = look::line) : Piece(parent, {0, 0, 0, height}) {}

  bool odd = false;  // set by the list
  bool chosen = false;

 protected:
  void draw(Canvas& canvas) override {
    Size size = box().size();
    canvas.box({0, 0, size.w, size.h}, chosen ? look::chosen : odd ? look::rowLight : look::row, look::round);
  }
};
