// What the next level of a building brings and needs, and the way to it.
#pragma once

#include "city/City.h"
#include "engine/Button.h"
#include "ui/Panel.h"
#include "ui/Requirement.h"

class CtlBuildingPopupUpgrade : public Panel {
 public:
  // The title is a function, so it is read from u.activeBuildingID when it is asked for, and one
  // panel can serve whichever building is active.
  explicit CtlBuildingPopupUpgrade(UIEngine& engine)
      : Panel(engine, [this] { return i.city[u.activeBuildingID].title(); }, {720, 420}) {
    arrow_.pointsOn = true;
  }

 protected:
  void update() override;

 private:
  std::string notice(const Building& building) const;
  std::string time(const Building& building) const;
  void upgrade();
  void buyMaterial();

  // Members are initialised in the order they are declared, and each cuts its share from what page
  // still has. Moving a line here therefore moves things on the screen.
  Place act_ = page.bottom({240, look::line});
  Button upgrade_{this, "BtnUpgrade"_t, [this] { upgrade(); }, act_, look::yes};
  // Takes the same place as upgrade_, so the two would cover each other if both were shown.
  Button shop_{this, "BtnShop"_t, [this] { buyMaterial(); }, act_};

  Landmark way_{&upgrade_};  // "Upgrade Palace"

  Room building_ = page.left(206);
  Image picture_{this, {}, building_.top({186, 186})};
  Room levels_ = building_.top(60);
  Text lv_{this, {}, levels_.left(82), look::centred(look::body)};
  Image arrow_{this, "arrow green", levels_.left({26, 26})};
  Text nextLv_{this, {}, levels_.rest(), look::centred(look::heading)};

  Text notice_{this, {}, page.top(50), look::body};
  Room duration_ = page.top(36);
  Image clock_{this, "Hourglass", duration_.left(36)};
  Text time_{this, {}, duration_.rest(), look::body};
  CostView cost_{this, Stack::down, page.rest()};
};
