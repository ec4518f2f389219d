// What can be done with the chosen building.
#pragma once

#include "city/BuildingActions.h"
#include "city/BuildingBar.h"
#include "ui/Landmark.h"
#include "ui/MenuButton.h"

// Holds one button and one landmark for each row of the action table, at the same index, so that
// an action's place in it finds both. `setPopupButtons` comes first: it chooses the building on
// which the rest depends. Without one the title is empty and a press does nothing.
class CtlBuildingPopupButtons : public BuildingBar {
 public:
  explicit CtlBuildingPopupButtons(UIEngine& u);

  void setPopupButtons(CtlBuildingAnimation& building);

  Size wish(float) const override;
  bool onBack() override;

 protected:
  void update() override;
  void arrange() override;

 private:
  static constexpr Size button{100, 84};
  static constexpr float title = 34, edge = 8;

  void press(const BuildingAction& action);

  Text title_{this,
              [this] { return building() ? building()->building().title() : ""; },
              {},
              look::centred(look::onDark)};
  Stack row_{this, Stack::across, {}, 6};
  std::vector<MenuButton*> buttons_;  // in the order of the table
  std::vector<Landmark*> ways_;       // "BtnUpgrade Palace", likewise
  WayOut out_{this, *this};
};
