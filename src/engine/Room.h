// Places that are cut, not computed. A room is what is left of a panel, a page or a row; widgets take pieces
// off its edges, in the order in which a person reads them:
//
//   Text title_{this, "Members"_t, page.top(30), look::heading};
//   Button leave_{this, "Leave"_t, [this] { leave(); }, page.bottom({240, look::line})};  // in its middle
//   RowList<Row> members_{this, page.rest()};
//
// Such a place moves with the edges of what it lies in, so nobody has to know how large that is.
#pragma once

#include "engine/Geometry.h"

// Where a node lies in its parent.
class Place {
 public:
  // A fixed one. Without width or height it is as large as the content needs, or else fills the parent.
  constexpr Place() = default;
  constexpr Place(Box box) : box_(box) {}
  constexpr Place(float x, float y, float w, float h) : box_{x, y, w, h} {}
  // All of the parent but its edges.
  static constexpr Place inside(Margins edges = {}) {
    return {{edges.left, edges.top, -edges.left - edges.right, -edges.top - edges.bottom}, {0, 0}, {1, 1}};
  }

  // `wider`: all lengths across are so much longer.
  constexpr Box in(Size parent, float wider = 1) const {
    if (!moves_) return {box_.x * wider, box_.y, box_.w * wider, box_.h};
    return {box_.x * wider + from_.x * parent.w, box_.y + from_.y * parent.h,
            std::max(0.f, box_.w * wider + (to_.x - from_.x) * parent.w),
            std::max(0.f, box_.h + (to_.y - from_.y) * parent.h)};
  }
  constexpr bool moves() const { return moves_; }  // with the parent's edges

  // A part of it that is so large, in its middle; 0 is all of its width or height.
  constexpr Place middle(Size size) const {
    Place part = size.w > 0 ? across(0.5f, -size.w / 2, 0.5f, size.w / 2) : across(0, 0, 1, 0);
    return size.h > 0 ? part.down(0.5f, -size.h / 2, 0.5f, size.h / 2) : part;
  }
  // One of several equal columns, or rows.
  constexpr Place column(int number, int count, float gap = 8) const {
    auto [from, to] = share(number, count);
    return across(from, from * gap, to, to * gap - gap);
  }
  constexpr Place row(int number, int count, float gap = 8) const {
    auto [from, to] = share(number, count);
    return down(from, from * gap, to, to * gap - gap);
  }

  friend bool operator==(const Place&, const Place&) = default;

 private:
  friend class Room;
  constexpr Place(Box box, Point from, Point to) : box_(box), from_(from), to_(to), moves_(true) {}
  static constexpr std::pair<float, float> share(int number, int count) {
    return {static_cast<float>(number) / static_cast<float>(count),
            static_cast<float>(number + 1) / static_cast<float>(count)};
  }
  // From one part of its width to another, each with a distance from there.
  constexpr Place across(float from, float after, float to, float until) const {
    float width = to_.x - from_.x, x = box_.x + from * box_.w + after, end = box_.x + to * box_.w + until;
    return {{x, box_.y, end - x, box_.h}, {from_.x + from * width, from_.y}, {from_.x + to * width, to_.y}};
  }
  constexpr Place down(float from, float after, float to, float until) const {
    float height = to_.y - from_.y, y = box_.y + from * box_.h + after, end = box_.y + to * box_.h + until;
    return {{box_.x, y, box_.w, end - y}, {from_.x, from_.y + from * height}, {to_.x, from_.y + to * height}};
  }

  Box box_;
  Point from_, to_;  // the parts of the parent's size that are added to its corners
  bool moves_ = false;
};

class Room {
 public:
  constexpr Room(Place whole = Place::inside(), float gap = 8) : left_(whole), gap_(gap) {}

  // Each leaves a gap to what comes next.
  constexpr Place top(float height) {
    Place piece = left_.down(0, 0, 0, height);
    left_ = left_.down(0, height + gap_, 1, 0);
    return piece;
  }
  constexpr Place bottom(float height) {
    Place piece = left_.down(1, -height, 1, 0);
    left_ = left_.down(0, 0, 1, -height - gap_);
    return piece;
  }
  constexpr Place left(float width) {
    Place piece = left_.across(0, 0, 0, width);
    left_ = left_.across(0, width + gap_, 1, 0);
    return piece;
  }
  constexpr Place right(float width) {
    Place piece = left_.across(1, -width, 1, 0);
    left_ = left_.across(0, 0, 1, -width - gap_);
    return piece;
  }
  // The same, and in the middle of the piece: a button below a list, a picture in a row.
  constexpr Place top(Size size) { return top(size.h).middle(size); }
  constexpr Place bottom(Size size) { return bottom(size.h).middle(size); }
  constexpr Place left(Size size) { return left(size.w).middle(size); }
  constexpr Place right(Size size) { return right(size.w).middle(size); }

  constexpr Place rest() const { return left_; }

 private:
  Place left_;
  float gap_;
};
