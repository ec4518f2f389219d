#include "ui/EntryCard.h"

namespace {
constexpr float kTitle = 30, kLine = 47, kFoot = kTitle + kLine + 10;
}

EntryCard::EntryCard(Parent parent, std::string_view name, Action enter, Place place)
    : Button(parent, Words::key(name), std::move(enter), place, look::danger) {
  picture = name;
  label.setStyle(look::centred({.size = 22, .colour = look::inkOnDark, .bold = true}));
  lock.foot = kFoot;
}

void EntryCard::arrange() {
  Node::arrange();
  Size size = boxNow().size();
  giveBox(label, {8, size.h - kFoot + 4, size.w - 16, kTitle});
  giveBox(line, {8, size.h - kFoot + 4 + kTitle, size.w - 16, kLine});
}

void EntryCard::draw(Canvas& canvas) {
  Size size = box().size();
  Colour ground = grey ? look::unusable : face, light = ground.towards(colours::white, 0.35f);
  canvas.shadow({0, 4, size.w, size.h - 4}, look::round, 8, Colour{0, 0, 0, 0.35f});
  canvas.box({0, 0, size.w, size.h}, look::night, look::round);
  Box sky{0, 0, size.w, size.h - kFoot};
  canvas.shade(sky, isDown() ? ground : light, ground, look::round);
  canvas.box({0, sky.h - look::round, size.w, look::round}, ground);
  canvas.frame({0, 0, size.w, size.h}, Colour{1, 1, 1, 0.25f}, 2, look::round);
  float side = sky.h - 16;
  canvas.picture(picture, {(size.w - side) / 2, 8 + (isDown() ? 2.f : 0.f), side, side});
}
