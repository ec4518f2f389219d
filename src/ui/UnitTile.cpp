/*
 * Reduces the card to its picture with the number and the stars below: type and name are hidden
 * for good, and the boxes given after the card's own layout replace the earlier ones.
 */
#include "ui/UnitTile.h"

UnitTile::UnitTile(Parent parent, Place place) : UnitCard(parent, place) {
  type_.hide();
  name_.hide();
  own_.setStyle(look::centred(look::in(look::ink, look::small)));
}

void UnitTile::arrange() {
  UnitCard::arrange();
  float width = boxNow().w, stars = std::min(width, 70.f);
  giveBox(own_, {2, pictureBox.bottom(), width - 4, 20});
  giveBox(stars_, {(width - stars) / 2, pictureBox.bottom() + 19, stars, 15});
}
