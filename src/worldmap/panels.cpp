#include "engine/Button.h"
#include "ui/RTSLayers.h"
#include "worldmap/RTSMap.h"
#include "worldmap/WorldMapRules.h"

namespace {

// Leads back to the city.
class RTSQuit : public Button {
 public:
  explicit RTSQuit(Parent parent)
      : Button(
            parent, "RTSQuit"_t, [this] { above<UIEngine>().i.shell.exitRTS(); },
            Room(Room(Place::inside({16, 16, 16, 16})).bottom(look::touch)).right(220)) {}
};

}  // namespace

void WorldMapRules::addPanels(UIEngine& u) {
  u.rts.rtsMiddle.make<RTSMap>(u);
  u.rts.rtsUI.make<RTSQuit>();
}
