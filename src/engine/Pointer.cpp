/*
 * Turns input events into calls on nodes. A press looks for the topmost node under it and makes
 * that the owner of the touch; drags and the release then go to the owner wherever the finger is,
 * unless a node around it takes the drag over. beginFrame has to come before the events of a
 * frame, because it clears what is only true for one. Places where something has just opened or
 * closed are kept in changes_, and a press there gets no owner.
 */
#include "engine/Pointer.h"

#include "engine/InputField.h"
#include "engine/Platform.h"

namespace {

constexpr float kDragBegins = 10;  // a finger is never quite still
constexpr float kMoment = 0.3f;    // seconds
constexpr float kTap = 48;         // a second one finds the place of the first no better than this

// Looks through the children from last to first, so the last one lies on top, and takes the node
// itself only if none of them is found. A node that clips rules out all below it where it isn't
// hit; without clipping, children are found outside its bounds too. Whether the node itself is
// shown is for the caller to check.
Node* topmost(const Node& node, Point at) {
  if (node.clips() && !node.hit(at)) return nullptr;
  const auto& children = node.children();
  for (size_t i = children.size(); i-- > 0;)
    if (children[i]->shown())
      if (Node* found = topmost(*children[i], at)) return found;
  return node.solid() && node.hit(at) ? const_cast<Node*>(&node) : nullptr;
}

}  // namespace

Node* Pointer::under(Point onScreen) const {
  Node& root = platform_.game();
  return root.shown() ? topmost(root, onScreen) : nullptr;
}

bool Pointer::reaches(const Node& node) const {
  if (!node.shown()) return false;
  // The press may land on something inside the node, so its parents are searched as well.
  for (const Node* here = under(node.rect().centre()); here; here = here->parent())
    if (here == &node) return true;
  return false;
}

void Pointer::changed(Node& node) {
  // Goes up from what the last finger pressed, if that was lifted within kMoment. It ends at the
  // node if the press was on it or inside it, else at null.
  const Node* pressed = lifted_.age <= kMoment ? lifted_.owner.get() : nullptr;
  while (pressed && pressed != &node) pressed = pressed->parent();
  // Closed by one's own press: only the surroundings of the finger are blocked, and without a
  // node, so the box stays as it is. Otherwise the whole place is blocked and beginFrame keeps it
  // up to date.
  if (pressed && !node.shown())
    changes_.push_back({{}, Box{lifted_.at.x, lifted_.at.y, 0, 0}.grown(kTap)});
  else
    changes_.push_back({node, node.rect()});
}

void Pointer::isKnown(const Node& node) {
  std::erase_if(changes_, [&](const Change& change) { return change.node == &node; });
}

bool Pointer::justChanged(Point onScreen) const {
  return std::ranges::any_of(changes_, [&](const Change& change) { return change.where.holds(onScreen); });
}

InputField* Pointer::editing() const { return editing_.get(); }

void Pointer::edit(InputField* field) {
  InputField* before = editing_.get();
  if (before == field) return;
  // Set before the old field is told, so that its handler already sees the new state and a call of
  // endEdit from there can't finish the same field twice.
  editing_ = field;
  if (before) before->finishEdit();
  if (platform_.window) platform_.window->typeHere(field ? std::optional(field->rect()) : std::nullopt);
}

void Pointer::beginFrame(float dt) {
  pressed = released = false;
  wheel = {};
  for (Touch& touch : touches) {
    touch.moved = {};
    touch.held += dt;
  }
  // The frame in which it opened may have been a long one, and nobody has seen it before its end.
  for (Change& change : changes_) {
    // The exchange gives the old value: the first pass adds nothing and only marks the change as
    // seen, later ones add dt.
    change.age += std::exchange(change.isSeen, true) ? dt : 0;
    if (change.node && change.node->shown()) change.where = change.node->rect();  // it has found its size
  }
  std::erase_if(changes_, [](const Change& change) { return change.age > kMoment; });
  lifted_.age += dt;
}

// Without an owner, or while the owner is hidden, the call is dropped. A widget that was hidden
// during a touch therefore hears nothing of its release.
template <class Call>
void Pointer::tell(Touch& touch, const char* name, Call call) {
  Node* owner = touch.owner.get();
  if (owner && owner->shown()) platform_.guard(*owner, name, [&] { call(*owner, touch); });
}

void Pointer::take(const InputEvent& event) {
  switch (event.kind) {
    case InputEvent::press:
      return press(event);
    case InputEvent::release:
      return release(event);
    case InputEvent::move:
      if (event.touch == 0) at = event.at;
      // Returns after the first match: the handlers that drag calls may change the list.
      for (size_t i = 0; i < touches.size(); ++i)
        if (touches[i].id == event.touch) return drag(touches[i], event.at);
      return;
    case InputEvent::wheel:
      wheel = wheel + event.amount;
      // Goes up from the node under the pointer until one uses the wheel. If a handler throws,
      // used stays false and its parent is asked.
      for (Node* node = under(event.at); node; node = node->parent()) {
        bool used = false;
        platform_.guard(*node, "onWheel", [&] { used = node->onWheel(event.amount); });
        if (used) return;
      }
      return;
    case InputEvent::text:
      if (auto* field = editing()) field->typed(event.letters);
      return;
    case InputEvent::keyDown:
    case InputEvent::keyUp:
      return key(event);
    default:
      return;
  }
}

void Pointer::press(const InputEvent& event) {
  if (event.touch == 0) at = event.at;
  pressed = true;
  // A press on a place that has just changed still counts as pressed and is listed as a touch, but
  // without an owner, so its drags and release reach nobody.
  Node* target = justChanged(event.at) ? nullptr : under(event.at);
  if (editing() && target != editing()) {
    endEdit();  // its handler may change what lies under the finger
    if (target) target = under(event.at);
  }
  pressedOn = target;
  Touch touch{event.touch, event.at, event.at, {}, 0, target};
  // An old touch with this id never got its release; an id must be in the list only once.
  std::erase_if(touches, [&](const Touch& old) { return old.id == event.touch; });
  touches.push_back(touch);
  tell(touch, "onPress", [](Node& node, Touch& t) { node.onPress(t); });
}

void Pointer::drag(Touch& touch, Point to) {
  // Adds up, because several moves can come in one frame.
  touch.moved = touch.moved + (to - touch.at);
  touch.at = to;
  // Measured from the start, not from the last move: from (100, 100) to (104, 97) is no drag yet,
  // on to (111, 97) is one.
  Point way = to - touch.start;
  if (std::max(std::abs(way.x), std::abs(way.y)) >= kDragBegins) {
    // The nearest around the pressed widget that wants such a drag takes it over.
    Node* taker = touch.owner.get();
    while (taker && !taker->wantsDrag(way)) taker = taker->parent();
    if (taker && touch.owner != taker) {
      tell(touch, "onCancel", [](Node& node, Touch& t) { node.onCancel(t); });
      touch.owner = taker;
      tell(touch, "onPress", [](Node& node, Touch& t) { node.onPress(t); });
    }
  }
  Touch copy = touch;  // what is called may press or release others
  tell(copy, "onDrag", [](Node& node, Touch& t) { node.onDrag(t); });
}

void Pointer::release(const InputEvent& event) {
  if (event.touch == 0) at = event.at;
  auto found =
      std::find_if(touches.begin(), touches.end(), [&](const Touch& t) { return t.id == event.touch; });
  if (found == touches.end()) return;
  Touch touch = *found;
  // Removed before the handler runs, so that held() no longer counts this finger there.
  touches.erase(found);
  touch.at = event.at;
  released = true;
  // Has to come before onRelease, which may close the widget: changed then needs to know what was
  // pressed, and where.
  lifted_ = {touch.owner, touch.at};
  tell(touch, "onRelease", [](Node& node, Touch& t) { node.onRelease(t); });
}

void Pointer::letGo() {
  // The list is already empty when the first handler runs.
  for (Touch& touch : std::exchange(touches, {}))
    tell(touch, "onCancel", [](Node& node, Touch& t) { node.onCancel(t); });
}

void Pointer::key(const InputEvent& event) {
  bool down = event.kind == InputEvent::keyDown;
  // Only key presses are kept from the rest. Releases go on, or an arrow held when the edit began
  // would stay down in arrows_.
  if (auto* field = editing(); field && down) {
    // Where nothing stands there is nothing to end: the back key is meant for what the field lies in.
    const bool isBack = event.key == Key::escape && field->value().empty();
    field->key(event);
    if (!isBack) return;
  }
  if (event.key >= Key::left && event.key <= Key::down) {
    // Relies on the keys left, right, up and down following one another in this order.
    arrows_[static_cast<size_t>(event.key) - static_cast<size_t>(Key::left)] = down;
    auto axis = [this](size_t more, size_t less) {
      return static_cast<float>(arrows_[more] - arrows_[less]);
    };
    // Right less left, and up less down: two opposite keys held together give 0.
    axes = {axis(1, 0), axis(2, 3)};
  } else if (event.key == Key::escape && down && platform_.game().shown()) {
    back(platform_.game());
  }
}

// The topmost that has a use for the back key gets it.
bool Pointer::back(Node& node) {
  // A copy, as onBack may change the children while the loop runs.
  auto children = node.children();
  for (size_t i = children.size(); i-- > 0;)
    if (children[i]->shown() && back(*children[i])) return true;
  bool used = false;
  platform_.guard(node, "onBack", [&] { used = node.onBack(); });
  return used;
}
