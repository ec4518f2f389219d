/*
 * Draws a raised tile with a picture above its caption, which sinks while it is pressed.
 * `setUsable` only notes whether it is pale; `draw` turns that into a fainter picture and caption.
 */
#include "ui/MenuButton.h"

#include "ui/Usable.h"

namespace {
constexpr float kCaption = 20, kBelow = 4, kDeep = 3;
}

MenuButton::MenuButton(Parent parent, const std::string& name, Action act, Box place, Colour itsFace)
    : Button(parent, Words::key(name), std::move(act), place, itsFace) {
  picture = name;
  label.setStyle(
      look::centred({.size = place.h > 80 ? 18.f : 14.f, .colour = look::inkOnDark, .bold = true}));
}

void MenuButton::setUsable(bool usable, const Refusal& why) {
  ::setUsable(*this, usable ? why : Refusal{Refusal::locked});
  // Takes over the mark that the call above leaves in `grey` and clears it, so that the button
  // itself is not drawn grey.
  pale_ = std::exchange(grey, false);
}

void MenuButton::arrange() {
  Node::arrange();
  Size size = boxNow().size();
  giveBox(label, {2, size.h - kCaption - kBelow - kDeep, size.w - 4, kCaption});
}

void MenuButton::draw(Canvas& canvas) {
  Size size = box().size();
  // Sinks by 2 of the 3 units of depth, so a thin edge still shows below.
  Point sunk{0, isDown() ? kDeep - 1 : 0};
  label.pose.move = sunk;
  label.pose.tint.a = pale_ ? 0.7f : 1;
  Colour light = face.towards(colours::white, 0.14f), dark = face * Colour{0.8f, 0.78f, 0.76f};
  canvas.shadow({0, kDeep, size.w, size.h - kDeep}, look::round, 6, Colour{0, 0, 0, 0.3f});
  canvas.box({0, kDeep, size.w, size.h - kDeep}, face * Colour{0.5f, 0.48f, 0.46f}, look::round);
  Box top{0, sunk.y, size.w, size.h - kDeep};
  canvas.shade(top, isDown() ? dark : light, isDown() ? face : dark, look::round);
  canvas.frame(top, Colour{1, 1, 1, 0.2f}, 1, look::round);
  // What the caption leaves: on a tile 100 high the picture is 68 high and ends at 72, just above
  // the caption at 73.
  float side = size.h - kCaption - kBelow - kDeep - 5;
  canvas.picture(picture, {(size.w - side) / 2, 4 + sunk.y, side, side}, Colour{1, 1, 1, pale_ ? 0.55f : 1});
}
