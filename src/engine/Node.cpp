/*
 * Keeps the tree of nodes: what hangs where, what is shown, where it lies, and the walks that run
 * and paint a frame. A change of place or children only marks nodes as unsettled; the next
 * question through `box()` lays them out from the top down. Showing and frames call into
 * subclasses, which may hide, add or destroy nodes meanwhile, so those walks go by index and look
 * at `shown_` again. Destroying first hides and ends a whole branch, and frees the made nodes
 * later.
 */
#include "engine/Node.h"

#include <numbers>

#include "engine/Look.h"
#include "engine/Platform.h"

namespace {

void widen(Node& node) {
  node.widens = true;
  for (Node* child : node.children()) widen(*child);
}

}  // namespace

// A new node goes to the end of the list, so it is painted over its older siblings. It is not
// shown here, as the subclass is still unbuilt; `finishMaking` or the parent's next frame does
// that.
Node::Node(Parent parent, Place place) : platform_(static_cast<Node&>(parent).platform_), place_(place) {
  Node& above = parent;
  parent_ = &above;
  widens = above.widens;
  above.children_.push_back(this);
  above.relayout();
}

Node::Node(Platform& platform) : platform_(platform) {}

Node::~Node() {
  // Made children are owned and go first. Those still left belong to somebody else and lose their
  // parent, so that their own destructors don't reach back into this node.
  freeMade();
  for (Node* child : children_) child->parent_ = nullptr;  // a member of somebody who lives longer
  if (hasRoutines_) platform_.routines.drop(*this);
  if (anchor_) *anchor_ = nullptr;
  if (gone_) platform_.forget(*this);
  leaveParent();
}

void Node::leaveParent() {
  if (!parent_) return;
  std::erase(parent_->children_, this);
  parent_->relayout();
  parent_ = nullptr;
}

// --- Showing

void Node::show() {
  if (on_ || gone_) return;
  on_ = true;
  if (parent_) parent_->relayout();
  if (!parent_ || parent_->shown_) becomeShown();
}

void Node::hide() {
  if (!on_) return;
  on_ = false;
  if (shown_) becomeHidden();
  if (parent_) parent_->relayout();
}

void Node::becomeShown() {
  if (shown_ || !on_) return;
  shown_ = true;
  if (opens_) platform_.pointer.changed(*this);
  platform_.guard(*this, "onShown", [this] {
    onShown();
    // `onShown` may have hidden the node again.
    if (shown_) update();
  });
  // A child may hide, make or destroy others; whoever is missed here has its turn in the next frame.
  for (size_t i = 0; shown_ && i < children_.size(); ++i) children_[i]->becomeShown();
}

// The reverse of showing: the children hear of it before the node does.
void Node::becomeHidden() {
  shown_ = false;
  if (opens_) platform_.pointer.changed(*this);
  for (size_t i = 0; i < children_.size(); ++i)
    if (children_[i]->shown_) children_[i]->becomeHidden();
  platform_.guard(*this, "onHidden", [this] { onHidden(); });
}

// --- Coming and going

void Node::finishMaking() {
  made_ = true;
  if (parent_ && parent_->shown_) becomeShown();
}

void Node::destroy() {
  if (gone_) return;
  // Hiding comes before `end()`, so `onHidden` still runs with routines and references intact. A
  // node that is a member is not freed here, only marked as gone; its owner frees it.
  hide();
  end();
  if (made_) platform_.free(*this);
}

void Node::end() {
  gone_ = true;
  if (anchor_) *anchor_ = nullptr;
  if (hasRoutines_) platform_.routines.stop(*this);
  // Made children are marked but not handed to the platform: they are deleted with their parent,
  // and a later `destroy()` on them returns at once.
  for (Node* child : children_) child->end();
}

void Node::clear() {
  if (hasRoutines_) platform_.routines.drop(*this);
  for (size_t i = 0; i < children_.size(); ++i) children_[i]->clear();
  freeMade();
}

void Node::freeMade() {
  while (true) {
    // The newest goes first. The search begins anew each time because the deletion has changed the
    // list.
    auto made = std::find_if(children_.rbegin(), children_.rend(), [](Node* child) { return child->made_; });
    if (made == children_.rend()) break;
    delete *made;  // leaves children_
  }
}

void Node::moveTo(Node& parent, bool keepOnScreen) {
  // Measured before the old parent is left, as the place on the screen depends on it.
  Box here = rect();
  Size size = place().size();
  if (parent_) {
    std::erase(parent_->children_, this);
    parent_->relayout();
  }
  parent_ = &parent;
  parent.children_.push_back(this);
  if (keepOnScreen) {
    // `rect()` includes the pose's move, which will be applied again, so it is taken out. So is
    // the widening: on a stage 1280 wide it is 4/3, and an x of 400 is kept as 300.
    Point at = parent.toLocal(here).at() - pose.move;
    const float wider = parent.widening();
    place_ = {at.x / wider, at.y, size.w / wider, size.h};
  }
  if (parent.widens && !widens) {
    widen(*this);
    unsettle();
  }
  parent.relayout();
  if (on_ && parent.shown_ && !shown_) becomeShown();
  if (shown_ && !parent.shown_) becomeHidden();
}

void Node::toFront() {
  auto& all = parent_->children_;
  auto self = std::find(all.begin(), all.end(), this);
  // Moves only this one: a, b, c, d with b brought to the front becomes a, c, d, b.
  std::rotate(self, self + 1, all.end());
  parent_->relayout();
}

// All references to a node share this one pointer, made when first asked for; clearing it in
// `end()` empties them together.
std::shared_ptr<Node*> Node::anchor() {
  if (gone_) return nullptr;
  if (!anchor_) anchor_ = std::make_shared<Node*>(this);
  return anchor_;
}

// --- Routines

void Node::start(Routine routine) const { startKept(std::move(routine), nullptr); }

// `keep` holds the callable a routine was made from, since a coroutine lambda reads its captures
// from there while it runs.
void Node::startKept(Routine routine, std::shared_ptr<void> keep) const {
  if (gone_) return;
  hasRoutines_ = true;
  platform_.routines.start(*this, std::move(routine), std::move(keep));
}

void Node::guarded(const char* what, const std::function<void()>& call) const {
  platform_.guard(*this, what, call);
}

// --- Frames

// Calls it for each shown child. They may change meanwhile.
template <class Call>
void Node::eachInSight(const Box* seen, Call call) {
  Box here;
  // A node that clips begins a new visible part, its own box with the corner at 0, whatever came
  // from above.
  if (clips()) {
    here = boxNow();
    here.x = here.y = 0;
    seen = &here;
  }
  Span span = seen && skips_ ? within(*seen) : Span{};
  for (size_t i = span.from; shown_ && i < std::min(span.to, children_.size()); ++i) {
    Node* child = children_[i];
    if (!child->on_) continue;
    if (!seen || !child->skips_) {
      call(*child, nullptr);
    } else {
      Box box = child->boxNow();
      // The same part in the child's units: if y 300 is the top edge seen and the child lies at
      // 250, its part begins at 50.
      Box part{seen->x - box.x, seen->y - box.y, seen->w, seen->h};
      call(*child, &part);
    }
  }
}

void Node::runFrame(float dt, int steps, const Box* seen) {
  for (int i = 0; i < steps && shown_; ++i) platform_.guard(*this, "onStep", [this] { onStep(); });
  if (!shown_) return;
  platform_.guard(*this, "onFrame", [&] {
    onFrame(dt);
    if (shown_) update();
  });
  eachInSight(seen, [=](Node& child, const Box* part) {
    // Catches children that are on but were not shown yet, such as those added since the last
    // frame.
    if (!child.shown_) child.becomeShown();
    if (child.shown_) child.runFrame(dt, steps, part);
  });
}

void Node::paint(Canvas& canvas, const Box* seen) {
  Box where = boxNow();
  canvas.begin(where, pose, grey);
  canvas.mirror(mirrored_);
  platform_.guard(*this, "draw", [&] { draw(canvas); });
  if (clips()) canvas.clip({0, 0, where.w, where.h});
  eachInSight(seen, [&canvas](Node& child, const Box* part) {
    if (child.shown_) child.paint(canvas, part);
  });
  // The clip ends before `drawOver`, so what is drawn there may reach beyond the box.
  if (clips()) canvas.unclip();
  platform_.guard(*this, "draw", [&] { drawOver(canvas); });
  canvas.end();
}

// --- Place

namespace {

// 1, or -1 in what is laid out from the right.
float side(const Node* node) { return node && node->mirrored() ? -1.f : 1.f; }

// What holds all corners of a box after something was done to them.
template <class Change>
Box around(Box box, Change change) {
  // The limits start the wrong way round, so that the first corner replaces them all.
  Point low{std::numeric_limits<float>::max(), std::numeric_limits<float>::max()}, high{-low.x, -low.y};
  for (Point corner :
       {box.at(), Point{box.right(), box.y}, Point{box.x, box.bottom()}, Point{box.right(), box.bottom()}}) {
    Point p = change(corner);
    low = {std::min(low.x, p.x), std::min(low.y, p.y)};
    high = {std::max(high.x, p.x), std::max(high.y, p.y)};
  }
  return {low.x, low.y, high.x - low.x, high.y - low.y};
}

}  // namespace

void Node::place(const Place& place) {
  if (place == place_) return;
  place_ = place;
  if (parent_) parent_->relayout();
}

Box Node::place() const {
  if (!parent_) return place_.in({});
  // The parent's box is asked for only when the place depends on it, as that question can set off
  // a layout.
  return place_.in(place_.moves() ? parent_->box().size() : Size(), parent_->widening());
}

float Node::widening() const { return widens ? look::widening(platform_.stage()) : 1; }

Box Node::box() const {
  settleAll();
  return boxNow();
}

// Mirrors, turns and scales around the centre, then adds the place and climbs to the parent. Scale
// 2 on a 40 by 20 box at 100, 50 takes the corner 0, 0 to 80, 40 in the parent.
Point Node::toScreen(Point p) const {
  Box b = box();
  Point centre{b.w / 2, b.h / 2};
  Point from{(p.x - centre.x) * pose.wide * side(this), p.y - centre.y};
  float angle = pose.turn * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
  Point turned{(from.x * c - from.y * s) * pose.scale, (from.x * s + from.y * c) * pose.scale};
  turned.x *= side(parent_);
  Point inParent = turned + centre + b.at() + pose.move;
  return parent_ ? parent_->toScreen(inParent) : inParent;
}

Point Node::toLocal(Point onScreen) const {
  Point inParent = parent_ ? parent_->toLocal(onScreen) : onScreen;
  Box b = box();
  Point centre{b.w / 2, b.h / 2};
  Point from = inParent - b.at() - pose.move - centre;
  from.x *= side(parent_);
  float angle = -pose.turn * std::numbers::pi_v<float> / 180, c = std::cos(angle), s = std::sin(angle);
  // Undoes `toScreen`. A scale of 0 can't be undone and gives the centre for any point, which is
  // why `hit` tests for it separately.
  float scale = pose.scale == 0 ? 0 : 1 / pose.scale, wide = pose.wide == 0 ? 0 : 1 / pose.wide;
  return Point{(from.x * c - from.y * s) * scale * wide * side(this), (from.x * s + from.y * c) * scale} +
         centre;
}

Box Node::rect() const {
  Size size = box().size();
  return around({0, 0, size.w, size.h}, [this](Point corner) { return toScreen(corner); });
}

Box Node::toLocal(Box onScreen) const {
  return around(onScreen, [this](Point corner) { return toLocal(corner); });
}

bool Node::hit(Point onScreen) const {
  Size size = box().size();
  return pose.scale != 0 && pose.wide != 0 && Box{0, 0, size.w, size.h}.holds(toLocal(onScreen));
}

// --- Layout: a node that changed marks itself and all above
// it, and the next question for a place lays them out.

void Node::relayout() {
  unsettled_ = true;
  // Stops at the first marked node, since those above were marked with it. One that is off may
  // stay marked below a settled parent; `show()` marks that parent again.
  for (Node* above = parent_; above && !above->unsettled_; above = above->parent_) above->unsettled_ = true;
}

// Marks downwards only; the caller sees to the nodes above, as `moveTo` does with `relayout`.
void Node::unsettle() {
  unsettled_ = true;
  for (Node* child : children_) child->unsettle();
}

void Node::settleAll() const {
  const Node* top = this;
  while (top->parent_) top = top->parent_;
  if (top->unsettled_) const_cast<Node*>(top)->settle();
}

void Node::settle() {
  if (!unsettled_) return;
  unsettled_ = false;  // first, so that questions asked meanwhile do not start over
  arrange();
  for (Node* child : children_) {
    if (!child->on_) continue;
    // The side is handed down, so below an upright node nothing is mirrored either.
    if (bool mirrored = mirrored_ && !child->upright_; child->mirrored_ != mirrored) {
      child->mirrored_ = mirrored;
      child->unsettled_ = true;
    }
    child->settle();
  }
}

void Node::arrange() {
  Size here = boxNow().size();
  for (Node* child : children_) {
    if (!child->on_) continue;
    if (child->place_.moves()) {
      giveBox(*child, child->place_.in(here, widening()));
      continue;
    }
    Point at = child->place().at();
    Size size = sizeFor(*child, {here.w - at.x, here.h - at.y});
    giveBox(*child, {at.x, at.y, size.w, size.h});
  }
}

// A size of 0 means the wish decides, and without a wish the room left. Placed at 20, 10 in 300 by
// 200 with a wish of 0 by 50, the child gets 280 by 50.
Size Node::sizeFor(const Node& child, Size room) const {
  Size size = child.place().size();
  if (size.w > 0 && size.h > 0) return size;
  Size wish = child.wish(size.w > 0 ? size.w : room.w);
  if (size.w <= 0) size.w = wish.w > 0 ? wish.w : room.w;
  if (size.h <= 0) size.h = wish.h > 0 ? wish.h : room.h;
  return size;
}

void Node::giveBox(Node& child, Box box) {
  // A mere move needs no new layout inside, as boxes are relative to the parent. The mark is
  // picked up by `settle`, which visits the children right after `arrange`.
  if (child.box_.size() != box.size()) child.unsettled_ = true;
  child.box_ = box;
}

Size Node::wish(float) const { return {}; }

void Root::quitWanted() { platform().device.quit(); }

Root::Root(Platform& platform) : Node(platform) {
  // Otherwise the first `show()` would return at once and nothing would appear.
  on_ = false;
  fit();
}

void Root::fit() {
  Size stage = platform_.stage();
  bool mirrored = platform_.readsFromRight && platform_.readsFromRight();
  // Without a change of size or side nothing is laid out again.
  if (box_.size() == stage && mirrored_ == mirrored) return;
  mirrored_ = mirrored;
  box_ = {0, 0, stage.w, stage.h};
  // Set before the next layout, which measures with it: a stage 1040 wide gives 0.5.
  platform_.fonts.growth = look::letterGrowth(stage);
  unsettle();
}
