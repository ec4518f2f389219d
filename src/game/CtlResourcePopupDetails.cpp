/*
 * Fills one card for whichever counter opens it. open() settles what depends on the counter:
 * title, pictures, place and the building kind that makes its good. update() then reads the
 * amounts, the hourly gain and the bonus through that kind.
 */
#include "game/CtlResourcePopupDetails.h"

#include "city/City.h"
#include "core/BuffManager.h"
#include "core/Format.h"
#include "core/Goods.h"
#include "engine/Platform.h"
#include "game/CtlResourcePopup.h"

namespace {
constexpr Size kCard{300, 186};
}

CtlResourcePopupDetails::CtlResourcePopupDetails(Parent parent) : Piece(parent, {0, 0, kCard.w, kCard.h}) {
  startHidden();
}

void CtlResourcePopupDetails::open(const CtlResourcePopup& counter) {
  // Without a match the earlier kind stays, so maker_ is never null.
  for (const BuildingKind* kind : allBuildingKinds())
    if (kind->produces.good == &counter.good) maker_ = kind;
  title_.set(Words::key(counter.cardTitle));
  for (IconAmount* line : {&number_, &production_}) line->icon.set(counter.good.picture);
  Box below = parent()->toLocal(counter.rect());
  // Under a parent 800 wide, a counter at 700 gets its card at 500 less the gap, not past the
  // right edge.
  place(std::min(below.x, parent()->box().w - kCard.w - look::gap), below.bottom() + 2, kCard.w, kCard.h);
  show();
}

void CtlResourcePopupDetails::update() {
  const Good& good = *maker_->produces.good;
  number_.set(getNumberText(i.goods.held(good), i.lng) + '/' + getNumberText(good.most(i, good), i.lng));
  production_.set('+' + getNumberText(i.city.hourly(*maker_), i.lng) + '/' + text("Hour"));
  buff_.set(i.bm.getProductBuffInfo((i.bm.*maker_->produces.bonus)()));
}
