// A row of a panel's list, on a ground that changes from row to row.
//
//   struct MemberRow : ListRow {
//     using ListRow::ListRow;
//     Button invite{this, "BtnInvite"_t, {}, row.right({160, look::touch})};
//     PlayerLine player{this, row.rest()};
//   };
#pragma once

#include "engine/Look.h"
#include "ui/Piece.h"

class ListRow : public Piece {
 public:
  explicit ListRow(Parent parent, float height = look::line) : Piece(parent, {0, 0, 0, height}) {}

  // What stands above the columns of a list takes its places from the same.
  static constexpr Room room() { return Place::inside({12, 0, 12, 0}); }

  bool odd = false;  // set by the list
  bool chosen = false;

 protected:
  Room row{room()};  // its widgets take their places from it

  void draw(Canvas& canvas) override {
    Size size = box().size();
    canvas.box({0, 0, size.w, size.h}, chosen ? look::chosen : odd ? look::rowLight : look::row, look::round);
    canvas.frame({0, 0, size.w, size.h}, look::edge.faded(0.35f), 1, look::round);
  }
};
