/*
 * Gathers a name, an emblem and a description and founds a brotherhood with them. The icons write
 * their name into broIcon_ when pressed, and the preview, the highlight and the request all read
 * it from there.
 */
#include "brotherhood/CtlBroCreateUI.h"

#include "core/Accounts.h"
#include "core/Goods.h"
#include "ui/Usable.h"

CtlBroIcon::CtlBroIcon(Parent parent, const std::string& iconName, std::string& chosen)
    : Button(parent, {}, [iconName, &chosen] { chosen = iconName; }), chosen_(chosen) {
  picture = iconName;
  face = colours::clear;
}

void CtlBroIcon::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, picture == chosen_ ? look::accent : look::row, look::round);
  Button::draw(canvas);
}

CtlBroCreateUI::CtlBroCreateUI(Parent parent) : Piece(parent, Place::inside()) {
  desc_.manyLines = true;
  for (int n = 1; n <= BrotherhoodRules::kIcons; ++n)
    icons_.make<CtlBroIcon>("bro" + std::to_string(n), broIcon_);
  // Starts with a random emblem, so there is one even if the player picks none.
  broIcon_ = "bro" + std::to_string(i.random.between(1, BrotherhoodRules::kIcons));
}

void CtlBroCreateUI::update() {
  preview_.set({i.accounts.getPlayerNation(), name_.value(), broIcon_});
  create_.setPrice(i.brotherhood.createPrice());
  setUsable(create_, i.goods.lacking(i.brotherhood.createPrice()));
}

void CtlBroCreateUI::createBrotherhood() {
  u.refused(i.brotherhood.create({.name = name_.typedValue(), .icon = broIcon_, .desc = desc_.typedValue()}));
}
