/*
 * Places the plate by its building again at every update, and closes it once that building is
 * gone.
 */
#include "city/BuildingBar.h"

void BuildingBar::openAt(CtlBuildingAnimation& building) {
  building_ = building;
  follow();
  show();
}

void BuildingBar::close() {
  building_ = {};
  hide();
}

void BuildingBar::follow() {
  if (!building_) return close();
  constexpr float kEdge = 4;
  Size size = wish(0), stage = parent()->box().size();
  Box there = parent()->toLocal(building_->rect());
  float below = there.bottom() - 18, above = there.y - size.h - kEdge;
  // On a stage 400 wide, a plate 100 wide keeps its left edge between 4 and 296.
  place(std::clamp(there.centre().x - size.w / 2, kEdge, stage.w - size.w - kEdge),
        below + size.h + kEdge <= stage.h ? below : above, size.w, size.h);
}
