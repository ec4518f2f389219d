#include "ui/GroupLine.h"

#include "ui/GuardName.h"

namespace {
constexpr float kPictureHeight = 30, kFlagShape = 1.5f, kBesidePicture = 8;
}

GroupLine::Brotherhood GroupLine::read(FieldView record) {
  return {.nation = record["brotherhoodNation"].text(),
          .name = record["brotherhoodName"].text(),
          .emblem = record["brotherhoodIcon"].text(),
          .guardOf = record["guardOf"].text()};
}

GroupLine::GroupLine(Parent parent, Place place, Colour ink) : Node(parent, place) {
  name_.setStyle({.size = 19, .colour = ink, .bold = true, .wrap = false, .tags = false});
}

void GroupLine::set(const Brotherhood& brotherhood) {
  nation_.set(brotherhood.nation);
  nation_.show(!brotherhood.nation.empty());
  emblem_.set(brotherhood.emblem);
  emblem_.show(!brotherhood.emblem.empty());
  name_.set(
      guardName(*this, "GuardOf", brotherhood.guardOf, brotherhood.name.empty() ? "- -" : brotherhood.name));
}

void GroupLine::setNation(const std::string& nation) {
  set({.nation = nation});
  if (!nation.empty()) name_.set(Words::key(nation));
}

Size GroupLine::wish(float) const {
  const float flag = nation_.on() ? kPictureHeight * kFlagShape + kBesidePicture : 0,
              emblem = emblem_.on() ? kPictureHeight + kBesidePicture : 0;
  return {flag + emblem + name_.wish(0).w, 0};
}

void GroupLine::arrange() {
  Size size = boxNow().size();
  float height = std::min(size.h - 8, kPictureHeight), top = (size.h - height) / 2, x = 0;
  for (auto [picture, width] : {std::pair{&nation_, height * kFlagShape}, {&emblem_, height}}) {
    if (!picture->on()) continue;
    giveBox(*picture, {x, top, width, height});
    x += width + kBesidePicture;
  }
  giveBox(name_, {x, 0, size.w - x, size.h});
}
