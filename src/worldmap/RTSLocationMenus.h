// What can be done at the place of the map that was pressed. It stands over that place, and follows it while the map
// moves. A press beside it closes it.
#pragma once

#include "engine/Stack.h"
#include "ui/MenuButton.h"
#include "ui/Piece.h"

class RTSMap;

class RTSLocationMenus : public Piece {
 public:
  RTSLocationMenus(Parent parent, RTSMap& map);

  bool onBack() override;

 protected:
  void update() override;

 private:
  void setAttachObj(const std::string& locationID);
  void infoPopup();
  void deployPopup();
  void bombPopup();

  RTSMap& map_;
  std::string attachID_;

  static constexpr Size kButton{104, 78};
  Stack buttons_{this, Stack::across, Place::inside()};
  MenuButton info_{&buttons_, "BtnInfo", [this] { infoPopup(); }, Box{{}, {}, kButton.w, kButton.h}},
      deploy_{&buttons_, "Deploy", [this] { deployPopup(); }, Box{{}, {}, kButton.w, kButton.h}},
      bomb_{&buttons_, "StrategicWeapon", [this] { bombPopup(); }, Box{{}, {}, kButton.w, kButton.h}};
};
