#include "engine/Button.h"
#include "ui/RTSLayers.h"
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
}
