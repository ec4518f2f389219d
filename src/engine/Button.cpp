#include "engine/Button.h"

#include "engine/Platform.h"

namespace {
constexpr float kPadding = 14;
}

Button::Button(Parent parent, std::string caption, Action act, Box place) : Node(parent, place), action(std::move(act)) {
  label.set(std::move(caption));
  label.setStyle({.size = 19, .colour = look::inkOnDark, .bold = true, .align = Align::centre});
}

void Button::press() {
  if (!interactable_ || gone()) return;
  platform().pointer.endEdit();
  if (!interactable_ || !action) return;
  auto act = action;  // it may replace itself
  platform().guard(*this, "press", act);
}

void Button::onRelease(Touch& touch) {
  down_ = false;
  if (hit(touch.at)) press();
}

Size Button::wish(float) const {
  if (label.words().empty()) return {};
  float icon = picture.empty() ? 0 : 34;
  return {std::max(110.f, label.wish(0).w + 2 * kPadding + icon), 46};
}

void Button::arrange() {
  Node::arrange();
  Size size = box().size();
  float left = picture.empty() ? kPadding : size.h;
  giveBox(label, {left, 4, size.w - left - kPadding, size.h - 8});
}

void Button::draw(Canvas& canvas) {
  Size size = box().size();
  Box all{0, 0, size.w, size.h};
  Colour colour = (interactable_ ? face : look::unusable) * tint;
  if (face.a > 0) {
    Colour dark = colour * Colour{0.82f, 0.74f, 0.66f, 1};
    canvas.box({0, 3, size.w, size.h - 1}, dark * Colour{0.75f, 0.7f, 0.65f, 1}, look::round);
    Box top = down_ ? Box{0, 2, size.w, size.h - 2} : Box{0, 0, size.w, size.h - 2};
    canvas.shade(top, down_ ? dark : colour, down_ ? colour : dark, look::round);
    canvas.frame(top, Colour{1, 1, 1, 0.25f * colour.a}, 1, look::round);
  }
  if (picture.empty()) return;
  Box where = label.words().empty() ? all.grown(-4) : Box{8, 6, size.h - 12, size.h - 12};
  canvas.picture(picture, where, interactable_ ? tint : tint * look::unusable);
}
