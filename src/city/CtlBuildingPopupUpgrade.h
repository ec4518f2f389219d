// What the next level of a building brings and needs, and the way to it.
#pragma once

#include "city/City.h"
#include "engine/Button.h"
#include "ui/Panel.h"
#include "ui/Requirement.h"

class CtlBuildingPopupUpgrade : public Panel {
 public:
  explicit CtlBuildingPopupUpgrade(UIEngine& u) : Panel(u, "BuildingUpgrade"_t, {720, 420}) {}

 protected:
  void update() override;

 private:
  std::string notice(const Building& building) const;
  std::string time(const Building& building) const;
  void upgrade();
  void buyMaterial();

  Image picture_{this, {}, {24, 72, 190, 190}};
  Text name_{this, {}, {16, 262, 206, 30}, look::centred(look::heading)};
  Text lv_{this, {}, {16, 294, 90, 30}, look::centred(look::body)};
  Image arrow_{this, "arrow green", {106, 296, 26, 26}};
  Text nextLv_{this, {}, {132, 294, 90, 30}, look::centred(look::heading)};
  Text notice_{this, {}, {240, 72, 456, 50}, look::body};
  Image clock_{this, "Hourglass", {240, 128, 36, 36}};
  Text time_{this, {}, {282, 130, 414, 32}, look::body};
  CostView cost_{this, Stack::down, {240, 172, 456, 144}};
  Button upgrade_{this, "BtnUpgrade"_t, [this] { upgrade(); }, {240, 336, 240, look::line}, look::yes};
  Button shop_{this, "BtnShop"_t, [this] { buyMaterial(); }, {240, 336, 240, look::line}};
};
