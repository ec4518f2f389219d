/*
 * Places children one after another or in rows of equal cells. An arrange() gives each shown child
 * its box and records in ends_ where every child ends along the way, hidden ones included, so that
 * an index there is also an index among the children. within() searches that list to find which
 * children a visible box can touch. A wish() adds up sizes without placing anything, so what
 * changes in the sums of arrange() has to change there, too.
 */
#include "engine/Stack.h"

Sequence::Span Sequence::within(Box seen) const {
  constexpr float kAround = 40;  // a child's shadow or motion can reach beyond its place
  float from = (way == down ? seen.y : seen.x) - kAround,
        to = (way == down ? seen.bottom() : seen.right()) + kAround;
  // Both searches need ends that never fall from child to child. With ends at 100, 200 and 300 and
  // a box from 150 to 250, the range is 110 to 290: first is child 1, last is child 2, and the
  // span goes from 1 up to, but without, 3.
  auto first = std::lower_bound(ends_.begin(), ends_.end(), from),
       last = std::lower_bound(first, ends_.end(), to);
  Span span{static_cast<size_t>(first - ends_.begin())};
  // A grid's cells side by side end together.
  if (last != ends_.end())
    span.to = static_cast<size_t>(std::upper_bound(last, ends_.end(), *last) - ends_.begin());
  return span;
}

// 0 along the stack's way means: it takes a share of what is left over.
Size Stack::childSize(const Node& child, Size room) const {
  Size size = child.place().size();
  if (size.w > 0 && size.h > 0) return size;
  Size wish = child.wish(size.w > 0 ? size.w : room.w);
  // Only the other direction stretches; along the way a wish of 0 stays 0, which arrange() turns
  // into a share.
  if (size.w <= 0) size.w = way == down && (stretch || wish.w <= 0) ? room.w : wish.w;
  if (size.h <= 0) size.h = way == across && (stretch || wish.h <= 0) ? room.h : wish.h;
  return size;
}

Size Stack::wish(float width) const {
  Size room{std::max(0.f, width - margins.left - margins.right), 0};
  float along = 0, other = 0;
  int shown = 0;
  for (const Node* child : children()) {
    if (!child->on()) continue;
    Size size = child->place().size(), wish;
    if (size.w <= 0 || size.h <= 0) wish = child->wish(size.w > 0 ? size.w : room.w);
    if (size.w <= 0) size.w = wish.w;
    if (size.h <= 0) size.h = wish.h;
    along += way == down ? size.h : size.w;
    other = std::max(other, way == down ? size.w : size.h);
    ++shown;
  }
  if (shown > 1) along += spacing * static_cast<float>(shown - 1);
  Size all = way == down ? Size{other, along} : Size{along, other};
  return {all.w + margins.left + margins.right, all.h + margins.top + margins.bottom};
}

void Stack::arrange() {
  Size all = boxNow().size();
  Size room{all.w - margins.left - margins.right, all.h - margins.top - margins.bottom};
  std::vector<std::pair<Node*, Size>> shown;
  float used = 0;
  int sharing = 0;
  for (Node* child : children()) {
    if (!child->on()) continue;
    Size size = childSize(*child, room);
    float along = way == down ? size.h : size.w;
    used += along;
    sharing += along <= 0;
    shown.emplace_back(child, size);
  }
  if (!shown.empty()) used += spacing * static_cast<float>(shown.size() - 1);
  // With 300 of room, children of 50 and 70, two that share and a spacing of 8, used is 120 + 24 =
  // 144 and each share is 78.
  float share =
      sharing ? std::max(0.f, (way == down ? room.h : room.w) - used) / static_cast<float>(sharing) : 0;
  Point at{margins.left, margins.top};
  ends_.clear();
  auto next = shown.begin();
  for (Node* child : children()) {
    float& start = way == down ? at.y : at.x;
    if (next != shown.end() && next->first == child) {
      Size size = next++->second;
      float& along = way == down ? size.h : size.w;
      if (along <= 0) along = share;
      giveBox(*child, {at.x, at.y, size.w, size.h});
      start += along + spacing;
    }
    ends_.push_back(start);
  }
}

int Grid::columns(float width) const {
  // With one spacing added, each column costs a cell and a spacing: 400 wide with cells of 92 and
  // 8 between them gives 408 / 100, so 4 columns.
  float room = width - margins.left - margins.right + spacing.w;
  return std::max(1, static_cast<int>((room + 0.01f) / (cell.w * widening() + spacing.w)));
}

Size Grid::wish(float width) const {
  auto shown = std::count_if(children().begin(), children().end(), [](Node* child) { return child->on(); });
  auto rows = (static_cast<int>(shown) + columns(width) - 1) / columns(width);
  float height = static_cast<float>(rows) * (cell.h + spacing.h) - (rows ? spacing.h : 0);
  return {width, height + margins.top + margins.bottom};
}

void Grid::arrange() {
  int perRow = columns(boxNow().w), i = 0;
  const float room = boxNow().w - margins.left - margins.right + spacing.w,
              width = room / static_cast<float>(perRow) - spacing.w;
  ends_.clear();
  for (Node* child : children()) {
    auto column = static_cast<float>(i % perRow), row = static_cast<float>(i / perRow);
    float top = margins.top + row * (cell.h + spacing.h);
    // A hidden child gets the end of the row that the next shown one goes to, which keeps the ends
    // in order.
    ends_.push_back(top + cell.h);
    if (!child->on()) continue;
    giveBox(*child, {margins.left + column * (width + spacing.w), top, width, cell.h});
    ++i;
  }
}
