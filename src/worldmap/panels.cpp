#include "worldmap/panels.h"

#include "engine/Look.h"
#include "ui/Scenes.h"
#include "worldmap/RTSQuit.h"
#include "worldmap/RTSRequests.h"

namespace {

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

void addWorldMap(UIEngine& u) {
  addRTSAnswers(u.i);
  u.scenes.rtsBG.make<Ground>();
  u.scenes.rtsUI.make<RTSQuit>(u.i);
}
