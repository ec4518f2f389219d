/*
 * Builds the row of buttons that open the map's panels, and the arrow that folds this row in and
 * out. The constructor registers each panel type through `add`, and both showing the piece and
 * pressing the arrow end in `fold`.
 */
#include "worldmap/RTSDrawerButton.h"

#include "worldmap/RTSLocationMenus.h"

class RTSChatUI;
class RTSInventoryUI;
class RTSRankUI;
class RTSThroneUI;

namespace {
constexpr Size kTile{92, 76};
constexpr float kArrow = 64;
}  // namespace

RTSDrawerButton::RTSDrawerButton(Parent parent, RTSLocationMenus& cityMenusUI)
    : Piece(parent, Room(Place::inside({12, 0, 0, 12})).bottom(kTile.h)), cityMenusUI_(cityMenusUI) {
  arrowIcon_.pointsOn = true;
  add<RTSThroneUI>("Throne", "BtnMajesty");
  add<RTSRankUI>("BtnRank", "BtnRank");
  add<RTSInventoryUI>("BtnInventory", "BtnInventory");
  add<RTSChatUI>("Chat", "Chat");
}

template <class Panel>
void RTSDrawerButton::add(const std::string& name, std::string_view picture) {
  auto& button = buttons_.make<MenuButton>(
      name, [this] { u.open<Panel>(); }, Box{0, 0, kTile.w, kTile.h});
  button.picture = picture;
}

// Unfolding also closes the menu of the pressed place; folding leaves that menu alone.
void RTSDrawerButton::fold(bool in) {
  buttons_.show(!in);
  arrowIcon_.pose.turn = in ? 0 : 180;
  if (!in) cityMenusUI_.hide();
}

void RTSDrawerButton::arrange() {
  giveBox(arrow_, {0, boxNow().h - kArrow, kArrow, kArrow});
  giveBox(buttons_, {kArrow + look::gap, 0, buttons_.wish(0).w, kTile.h});
}
