/*
 * Scrolls by keeping an offset from the content's start, by which arrange() shifts the content
 * back. Drag, wheel, rolling and reveal() go through scrollBy(), which keeps within range().
 * onFrame() measures the speed while a finger holds the view, lets it roll on with that speed
 * afterwards, and reports the position. The offset can be larger than the range while the content
 * is short, so layout and drawing clamp it first.
 */
#include "engine/ScrollView.h"

#include "engine/Pointer.h"

namespace {
constexpr float kWheelStep = 60;
constexpr float kSlowsTo = 0.04f;  // of its speed within a second
constexpr float kFades = 22;
}  // namespace

ScrollView::ScrollView(Parent parent, Place place, Stack::Way way)
    : Node(parent, place), content(this, way) {}

float ScrollView::range() const {
  Size inside = content.box().size(), here = box().size();
  return std::max(0.f, down() ? inside.h - here.h : inside.w - here.w);
}

float ScrollView::position() const {
  float all = range(), from = all > 0 ? std::clamp(offset_ / all, 0.f, 1.f) : 0;
  return down() ? 1 - from : from;
}

void ScrollView::setPosition(float position) {
  if (std::isnan(position)) return;
  position = std::clamp(position, 0.f, 1.f);
  speed_ = 0;
  scrollTo((down() ? 1 - position : position) * range());
}

void ScrollView::toStart() {
  speed_ = 0;
  scrollTo(0);
}

// Of what is longer than the view, its start.
void ScrollView::reveal(const Node& inside) {
  const Size here = box().size();
  const Box there = toLocal(inside.rect());
  // In a view 400 high, a node at 500 that is 100 high gives 478 and 222, and 222 is enough to
  // show its end; one at 50 that is 600 high gives 28 and 272, and 28 stops at its start.
  const float before = (down() ? there.y : there.x) - kFades,
              after = (down() ? there.bottom() - here.h : there.right() - here.w) + kFades;
  if (before < 0)
    scrollBy(before);
  else if (after > 0)
    scrollBy(std::min(before, after));
}

void ScrollView::startAt(Node& inside) { first_ = inside; }

void ScrollView::scrollTo(float offset) {
  if (offset == offset_) return;
  offset_ = offset;
  relayout();
}

void ScrollView::scrollBy(float way) {
  float all = range();
  // An offset beyond the range is first brought back to its end, or the first moves back would
  // show nothing: from 500 with a range of 300, -50 leads to 250.
  scrollTo(std::clamp(std::min(offset_, all) + way, 0.f, all));
}

void ScrollView::arrange() {
  Size here = boxNow().size();
  Size wish = content.wish(down() ? here.w : 0);
  Size size = down() ? Size{here.w, std::max(here.h, wish.h)} : Size{std::max(here.w, wish.w), here.h};
  float most = down() ? size.h - here.h : size.w - here.w;
  // Only the local value is clamped; offset_ keeps the place for when the content is long again.
  float from = std::clamp(offset_, 0.f, most);
  giveBox(content, down() ? Box{0, -from, size.w, size.h} : Box{-from, 0, size.w, size.h});
}

bool ScrollView::wantsDrag(Point way) const {
  bool along = down() ? std::abs(way.y) > std::abs(way.x) : std::abs(way.x) > std::abs(way.y);
  return along && range() > 0;
}

void ScrollView::onPress(Touch& touch) {
  held_ = true;
  finger_ = toLocal(touch.at);
  before_ = offset_;  // what moved it just now was no finger
}

void ScrollView::onDrag(Touch& touch) {
  Point at = toLocal(touch.at), by = at - std::exchange(finger_, at);
  scrollBy(down() ? -by.y : -by.x);
}

bool ScrollView::onWheel(Point steps) {
  if (range() <= 0) return false;
  float by = (down() || steps.x == 0 ? -steps.y : steps.x) * kWheelStep;
  speed_ = 0;
  scrollBy(by);
  return true;
}

void ScrollView::onHidden() {
  speed_ = 0;
  held_ = false;
}

void ScrollView::onFrame(float dt) {
  if (first_) {
    Box there = toLocal(first_->rect());
    scrollBy((down() ? there.y : there.x) - kFades);
    first_ = {};
  }
  if (held_) {
    if (dt > 0) speed_ = (offset_ - before_) / dt;
  } else if (std::abs(speed_) > 5) {
    scrollBy(speed_ * dt);
    // The power makes the slowing independent of the frame rate: from 1000 units a second, 40 are
    // left after one second, in however many frames.
    speed_ *= std::pow(kSlowsTo, dt);
  }
  before_ = offset_;
  if (float now = position(); now != told_) {
    told_ = now;
    if (moved) moved(now);
  }
}

// Colours change from above to below, so this lies on its side.
void ScrollView::fadeAcross(Canvas& canvas, float edge, float width, bool isStart) const {
  // The box shares its centre with the strip: for one 400 high and 22 wide at the left edge, it is
  // 400 by 22 at (-189, 189), around (11, 200).
  const float high = box().h, centre = edge + (isStart ? width : -width) / 2;
  canvas.begin({centre - high / 2, (high - width) / 2, high, width},
               {.turn = isStart != mirrored() ? -90.f : 90.f});
  canvas.shade({0, 0, high, width}, ground, ground.faded(0));
  canvas.end();
}

Box ScrollView::unfaded() const {
  const Size here = box().size();
  // No fade is wider than what is hidden at its end: none at the start, 10 at an offset of 10.
  const float all = range(), from = std::clamp(offset_, 0.f, all), before = std::min(from, kFades),
              after = std::min(all - from, kFades);
  return down() ? Box{0, before, here.w, here.h - before - after}
                : Box{before, 0, here.w - before - after, here.h};
}

void ScrollView::drawOver(Canvas& canvas) {
  float all = range();
  if (all <= 0) return;
  Size here = box().size();
  float from = std::clamp(offset_, 0.f, all);
  const Box whole = unfaded();
  if (down()) {
    canvas.shade({0, 0, here.w, whole.y}, ground, ground.faded(0));
    canvas.shade({0, whole.bottom(), here.w, here.h - whole.bottom()}, ground.faded(0), ground);
  } else {
    fadeAcross(canvas, 0, whole.x, true);
    fadeAcross(canvas, here.w, here.w - whole.right(), false);
  }
  // With a view of 400 and a range of 600 the bar is 400 * 400 / 1000 = 160 long, and at offset
  // 300 it starts at 120.
  float room = down() ? here.h : here.w, length = std::max(24.f, room * room / (room + all));
  float at = from / all * (room - length);
  canvas.box(down() ? Box{here.w + 2, at, 4, length} : Box{at, here.h + 2, length, 4}, look::ink.faded(0.35f),
             2);  // beside what scrolls
}
