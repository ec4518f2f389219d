/*
 * Runs the menu over a pressed place. `locationPressed` sets the id, and `update` looks the place
 * up again, adapts the buttons to its holder and moves the menu along with it. Each button hides
 * the menu before it opens a panel.
 */
#include "worldmap/RTSLocationMenus.h"

#include "worldmap/MapPlace.h"
#include "worldmap/RTSDeployUI.h"
#include "worldmap/RTSMap.h"

class RTSInventoryUI;
class RTSLocationDeploy;
class RTSLocationInfo;

RTSLocationMenus::RTSLocationMenus(Parent parent, RTSMap& map) : Piece(parent), map_(map) {
  bomb_.picture = "bigBomb";
  startHidden();
  map.locationPressed.connect([this](const std::string& id) { setAttachObj(id); });
}

void RTSLocationMenus::setAttachObj(const std::string& locationID) {
  attachID_ = locationID;
  show(!locationID.empty());
}

// Also while the place changes hands.
void RTSLocationMenus::update() {
  const RTSLocation* attachObj = map_.location(attachID_);
  // The place can disappear while its menu is open; the lines below need a valid pointer.
  if (!attachObj || !attachObj->shown()) return hide();
  MapPlace place(i, attachID_);
  const bool isAttack = !place.isRally() && !place.isToDefend();
  bomb_.show(!place.isRally());
  deploy_.setCaption(place.isRally() ? "Deploy"_t : isAttack ? "Attack"_t : "Defense"_t);
  deploy_.picture = isAttack ? "IconDamage" : "Shield";
  deploy_.face = isAttack ? look::danger : look::yes;

  Size size = buttons_.wish(0), all = parent()->box().size();
  Box marker = parent()->toLocal(attachObj->rect());
  // The inner `max` keeps the upper bound from falling below 0 if the menu is wider than its
  // parent, which `std::clamp` doesn't allow.
  float x = std::clamp(marker.x + (marker.w - size.w) / 2, 0.f, std::max(0.f, all.w - size.w));
  // Above the place if it fits, else below: a menu 78 high doesn't fit over a marker at 60.
  float above = marker.y - size.h - look::gap, y = above < 0 ? marker.bottom() + look::gap : above;
  Piece::place(x, std::clamp(y, 0.f, std::max(0.f, all.h - size.h)), size.w, size.h);
}

bool RTSLocationMenus::onBack() {
  hide();
  return true;
}

void RTSLocationMenus::infoPopup() {
  hide();
  u.open<RTSLocationInfo>(attachID_);
}

void RTSLocationMenus::deployPopup() {
  hide();
  // To a rally point there is only one way.
  if (MapPlace(i, attachID_).isRally()) return u.open<RTSDeployUI>(RTSDeployUI::Way{attachID_});
  u.open<RTSLocationDeploy>(attachID_);
}

void RTSLocationMenus::bombPopup() {
  hide();
  u.openAt<RTSInventoryUI>("RTSWeapons");
}
