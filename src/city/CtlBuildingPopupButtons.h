// What can be done with the chosen building.
#pragma once

#include "city/BuildingBar.h"

class CtlBuildingPopupButtons : public BuildingBar {
 public:
  using BuildingBar::BuildingBar;

  void setPopupButtons(CtlBuildingAnimation& building);

  Size wish(float) const override;
  bool onBack() override;

 protected:
  void arrange() override { giveBox(title_, {0, 0, boxNow().w, boxNow().h}); }

 private:
  Text title_{this,
              [this] { return building() ? building()->building().title() : ""; },
              {},
              look::centred(look::onDark)};
};
