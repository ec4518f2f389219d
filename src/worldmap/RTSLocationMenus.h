// What can be done at a place of the map. It stands over the marker of that place, and follows it while the map
// moves.
//
//   menus.setAttachObj(marker, "Throne");  // when it was pressed
//   menus.hide();                          // when the land beside it was
#pragma once

#include "engine/Stack.h"
#include "ui/MenuButton.h"
#include "ui/Piece.h"

class RTSLocationMenus : public Piece {
 public:
  explicit RTSLocationMenus(Parent parent);  // in the layer `rtsUI`; hidden

  void setAttachObj(Node& obj, std::string locationID);

  bool onBack() override;

 protected:
  void update() override;

 private:
  void infoPopup();
  void deployPopup();
  void bombPopup();

  Ref<Node> attachObj_;
  std::string attachID_;

  static constexpr Size kButton{104, 78};
  Stack buttons_{this, Stack::across, Place::inside()};
  MenuButton info_{&buttons_, "BtnInfo", [this] { infoPopup(); }, Box{{}, {}, kButton.w, kButton.h}},
      deploy_{&buttons_, "Deploy", [this] { deployPopup(); }, Box{{}, {}, kButton.w, kButton.h}},
      bomb_{&buttons_, "StrategicWeapon", [this] { bombPopup(); }, Box{{}, {}, kButton.w, kButton.h}};
};
