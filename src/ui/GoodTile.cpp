#include "ui/GoodTile.h"

#include "core/Format.h"
#include "core/Goods.h"
#include "core/PlayerItem.h"

namespace {
constexpr float kPicture = 80, kEdge = 8, kAmount = 24, kBoost = 22;
constexpr float kBesideName = 3;  // long names need the room
}  // namespace

GoodTile::GoodTile(Parent parent, Place place) : Piece(parent, place) {}

void GoodTile::set(const Lot& lot) {
  if (lot == lot_) return update();
  lot_ = lot;
  bool isRare = lot.good == &good::pearl || lot.good == &good::obsidian;
  ground_ = isRare ? look::rare : look::quality[static_cast<size_t>(getQuality(lot))];
  amount_.set(getNumberText(lot.amount, i.lng));

  PlayerItem item(i, lot.good == &good::playerItem ? lot.id : "");
  boost_.show(item.kind() == PlayerItem::unitBuff);
  boost_.icon.set(item.sign());
  boost_.set(getPercentText(item.percent(), i.lng));
  update();
  relayout();
}

bool GoodTile::isRare() const { return ground_ == look::rare || getQuality(lot_) > 3; }

// Names follow the language, and the picture of a unit type follows its unit of now.
void GoodTile::update() {
  if (!lot_.good) return;
  picture_.set(i.goods.getPicture(lot_));
  name_.set(i.goods.getFullName(lot_));
}

void GoodTile::arrange() {
  Size all = boxNow().size();
  float width = std::min(all.w - 2 * kEdge, amount_.wish(0).w + 16);
  float above = boost_.on() ? kBoost : 0, picture = kPicture - above;
  giveBox(picture_, {(all.w - picture) / 2, kEdge + above, picture, picture});
  giveBox(boost_, {kEdge, kEdge, boost_.wish(0).w, kBoost});
  giveBox(amount_, {all.w - kEdge - width, kEdge + kPicture - kAmount, width, kAmount});
  giveBox(name_, {kBesideName, kEdge + kPicture - 2, all.w - 2 * kBesideName, all.h - kPicture - kEdge});
}

void GoodTile::draw(Canvas& canvas) {
  Size all = box().size();
  canvas.box({0, 0, all.w, all.h}, ground_, look::round);
  canvas.frame({0, 0, all.w, all.h}, ground_.towards(look::ink, 0.3f), 2, look::round);
}

void GoodTile::Amount::draw(Canvas& canvas) {
  canvas.box({0, 0, box().w, box().h}, look::toast, box().h / 2);
  Text::draw(canvas);
}
