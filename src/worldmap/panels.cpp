/*
 * Builds the screen of the world map inside the UIEngine. The map goes into rts.rtsMiddle; the
 * quit button, the menus and the drawer button go into rts.rtsUI, and the windows are handed over
 * through u.add. The map must be made first, because the menus take a reference to it.
 */
#include "engine/Button.h"
#include "ui/RTSLayers.h"
#include "worldmap/RTSChatUI.h"
#include "worldmap/RTSDeployUI.h"
#include "worldmap/RTSDrawerButton.h"
#include "worldmap/RTSEntranceUI.h"
#include "worldmap/RTSInventoryUI.h"
#include "worldmap/RTSJoinConfirmUI.h"
#include "worldmap/RTSLocationDeploy.h"
#include "worldmap/RTSLocationInfo.h"
#include "worldmap/RTSLocationMenus.h"
#include "worldmap/RTSMap.h"
#include "worldmap/RTSRankUI.h"
#include "worldmap/RTSThroneUI.h"
#include "worldmap/WorldMapRules.h"

namespace {

// Leads back to the city, as does the back key. It stands where it covers no place of the map.
class RTSQuit : public Button {
 public:
  explicit RTSQuit(Parent parent)
      : Button(
            parent, "RTSQuit"_t, [this] { onBack(); },
            Room(Room(Place::inside({16, 16, 16, 16})).top(look::touch)).right(220)) {}

  // A click ends here too, so the button and the back key share one way out.
  bool onBack() override {
    above<UIEngine>().i.shell.exitRTS();
    return true;
  }
};

}  // namespace

void WorldMapRules::addPanels(UIEngine& u) {
  RTSMap& map = u.rts.rtsMiddle.make<RTSMap>(u);
  u.rts.rtsUI.make<RTSQuit>();
  // The inner call runs first: the menus exist before the button that gets them.
  u.rts.rtsUI.make<RTSDrawerButton>(u.rts.rtsUI.make<RTSLocationMenus>(map));

  u.add<RTSEntranceUI>();
  u.add<RTSJoinConfirmUI>();
  u.add<RTSLocationInfo>();
  u.add<RTSLocationDeploy>();
  u.add<RTSDeployUI>();
  u.add<RTSThroneUI>();
  u.add<RTSRankUI>();
  u.add<RTSInventoryUI>();
  u.add<RTSChatUI>();
}
