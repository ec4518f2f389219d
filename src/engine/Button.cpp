/*
 * Handles a button's presses, layout and looks. A touch sets `down_`, and lifting it inside the
 * box leads to press(), which runs the refusal if there is one and the action otherwise. drawn()
 * is the seen part of the box, from which the picture's place and then the caption's are derived.
 */
#include "engine/Button.h"

#include "engine/Platform.h"

namespace {
constexpr float kPadding = 14;
constexpr float kDeep = 3;  // how far it can be pressed in
}  // namespace

Button::Button(Parent parent, Words caption, Action act, Place place, Colour itsFace)
    : Node(parent, place), action(std::move(act)), face(itsFace) {
  label.set(std::move(caption));
}

void Button::setInteractable(bool interactable) {
  interactable_ = interactable;
  grey = !interactable_ || refusal_;
}

void Button::setRefusal(Action refusal) {
  refusal_ = std::move(refusal);
  grey = !interactable_ || refusal_;
}

void Button::press() {
  if (!interactable_ || gone()) return;
  platform().pointer.endEdit();
  // Asked again, in case ending the edit has switched the button off.
  if (!interactable_) return;
  auto act = refusal_ ? refusal_ : action;  // it may replace itself
  if (act) platform().guard(*this, "press", act);
}

void Button::onRelease(Touch& touch) {
  down_ = false;
  if (!hit(touch.at)) return;
  if (interactable_ && platform().pointer.clicked) platform().pointer.clicked();
  press();
}

Box Button::drawn() const {
  Size size = boxNow().size();
  return Box{0, 0, size.w, size.h}.grown(-margin);
}

Size Button::wish(float) const {
  if (label.words().empty()) return {};
  float icon = picture.empty() ? 0 : 40;
  // A caption 90 wide wishes for 118, and for 158 beside a picture; a short one gets 110.
  return {std::max(110.f, label.wish(0).w + 2 * kPadding + icon), look::touch};
}

void Button::arrange() {
  Node::arrange();
  giveBox(label, labelBox());
}

Box Button::labelBox() const {
  Box seen = drawn();
  // Narrow buttons have less padding: 8 at a width of 100, the full 14 from 175 on.
  float right = std::min(kPadding, seen.w * 0.08f), left = right;
  if (!picture.empty()) left = pictureBox().right() - seen.x + 4;
  return {seen.x + left, seen.y + 3, seen.w - left - right, seen.h - 6 - kDeep};
}

Box Button::pictureBox() const {
  auto* found = platform().pictures.find(picture);
  // A picture that isn't found counts as square.
  float shape = found ? static_cast<float>(found->width) / static_cast<float>(found->height) : 1;
  Box room = drawn();
  if (face.a > 0) {
    room = room.grown(-7);
    room.h -= kDeep;
  }
  // In a room of 60 by 40, a picture twice as wide as high gets 60 by 30.
  float width = std::min(room.w, room.h * shape), height = width / shape;
  float left = label.words().empty() ? (room.w - width) / 2 : 2;
  return {room.x + left, room.y + (room.h - height) / 2, width, height};
}

// The tints of the texts are set in each grey frame and once more in the first frame after it,
// which gives the letters their own colour back.
void Button::draw(Canvas& canvas) {
  Box all = drawn();
  Point sunk{0, down_ ? kDeep - 1 : 0};
  label.pose.move = sunk;
  // Light letters can't be read on grey.
  if (std::exchange(wasGrey_, grey) || grey)
    for (Node* child : children())
      if (auto* words = dynamic_cast<Text*>(child))
        words->pose.tint = grey && face.a > 0 ? look::ink : Colour{};
  if (face.a > 0) {
    Colour colour = (grey ? look::unusable : face) * tint;
    Colour light = colour.towards(Colour{1, 1, 1, colour.a}, 0.12f),
           dark = colour * Colour{0.84f, 0.8f, 0.76f, 1};
    // The dark rim is drawn first and shows below the top. Pressed, the top sinks by 2 of the 3
    // units, so a thin rim stays.
    canvas.box({all.x, all.y + kDeep, all.w, all.h - kDeep}, colour * Colour{0.55f, 0.5f, 0.46f, 1},
               look::round);
    Box top{all.x, all.y + sunk.y, all.w, all.h - kDeep};
    canvas.shade(top, down_ ? dark : light, down_ ? colour : dark, look::round);
    canvas.frame(top, Colour{1, 1, 1, 0.22f * colour.a}, 1, look::round);
  }
  if (picture.empty()) return;
  Box where = pictureBox();
  canvas.picture(picture, {where.x, where.y + sunk.y, where.w, where.h}, tint);
}
