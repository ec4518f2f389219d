#include "city/CtlBuildingPopupButtons.h"

void CtlBuildingPopupButtons::setPopupButtons(CtlBuildingAnimation& building) {
  u.activeBuildingID = building.id;
  openAt(building);
}

Size CtlBuildingPopupButtons::wish(float) const { return {std::max(160.f, title_.wish(0).w + 32), 40}; }

bool CtlBuildingPopupButtons::onBack() {
  close();
  return true;
}
