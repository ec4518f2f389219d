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
#include "worldmap/RTSRankUI.h"
#include "worldmap/RTSThroneUI.h"
#include "worldmap/WorldMapRules.h"

namespace {

// Leads back to the city.
class RTSQuit : public Button {
 public:
  explicit RTSQuit(Parent parent)
      : Button(parent, "RTSQuit"_t, [this] { above<UIEngine>().i.shell.exitRTS(); },
               {724, 568, 220, look::touch}) {}
};

class Ground : public Node {
 public:
  using Node::Node;
  bool solid() const override { return true; }

 protected:
  void draw(Canvas& canvas) override {
    Size size = box().size();
    canvas.shade({0, 0, size.w, size.h}, Colour::rgb(0x8a9a6b), Colour::rgb(0x5f7250));
  }
};

}  // namespace

void WorldMapRules::addPanels(UIEngine& u) {
  u.rts.rtsBG.make<Ground>();
  u.rts.rtsUI.make<RTSQuit>();
  u.rts.rtsUI.make<RTSDrawerButton>(u.rts.rtsUI.make<RTSLocationMenus>());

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
