/*
 * Puts the arena that the player is in on the screen and turns touches on it into the id of a
 * location. The locations are made once from the settings and kept, while their state and the
 * marches to them are read anew: all of them by refreshAll(), or one when the rules report a
 * change. Ground, locations and strikes lie in three layers made with the camera of zoom_.
 * Dragging, pinching, the wheel and the keys all go through zoom_, and the locations are then
 * moved after it.
 */
#include "worldmap/RTSMap.h"

#include "core/Cities.h"
#include "engine/Platform.h"
#include "storage/Database.h"
#include "ui/RTSLayers.h"
#include "ui/Strike.h"
#include "worldmap/WorldMapRules.h"

namespace {

// Below the land, where a strike shakes the picture past the map's edge.
class Sea : public Layer {
 public:
  using Layer::Layer;

 protected:
  void draw(Canvas& canvas) override {
    canvas.shade({0, 0, box().w, box().h}, Colour::rgb(0x4f9db8), Colour::rgb(0x276b93));
  }
};

}  // namespace

RTSMap::RTSMap(UIEngine& u)
    : Layer(u.rts.rtsMiddle, zoom_.camera),
      u_(u),
      ground_(u.rts.rtsBG.make<Sea>(zoom_.camera)),
      sky_(u.rts.rtsOverlay.make<Layer>(zoom_.camera)),
      lines_(this, u.i) {
  ground_.make<Thing>("worldMap", CtlRTSZoom::map);
  u.i.worldMap.placeChanged.connect([this](const std::string& id) { refreshUI(id); });
  // The map listens to its own notice, so the ring goes to whatever was pressed last, and a press
  // on free ground, which has an empty id, takes it away.
  locationPressed.connect([this](const std::string& id) { ring(id); });
}

const RTSLocation* RTSMap::location(std::string_view id) const {
  auto found = locations_.find(id);
  return found == locations_.end() ? nullptr : found->second;
}

// --- What it shows

void RTSMap::onShown() {
  ring("");
  refreshAll();
}

void RTSMap::refreshAll() {
  hasNames_ = u_.i.cities.loaded();
  // Locations that exist are passed over, so this can run again at any time without making them
  // twice.
  for (auto [id, settings] : FieldView(u_.i.d.db)["gameSettings"]["RTSLocations"]) {
    if (locations_.contains(id)) continue;
    RTSLocation& made = make<RTSLocation>(u_.i, id);
    made.pressed = [this, id](Touch&) { locationPressed(id); };
    locations_[id] = &made;
  }
  lines_.clear();
  for (const auto& [id, location] : locations_) {
    location->refresh();
    lines_.refresh(id);
  }
  follow();
}

void RTSMap::refreshUI(const std::string& locationID) {
  if (!shown()) return;  // it reads everything anew when it is
  if (locationID.empty()) return refreshAll();
  lines_.refresh(locationID);
  auto found = locations_.find(locationID);
  if (found == locations_.end()) return;
  RTSLocation& location = *found->second;
  // The old owner is noted before refresh(), as both are compared after it. From one owner to
  // another brings a strike; a place that was free, or becomes free, brings none.
  const std::string before = location.owner();
  location.refresh();
  if (!before.empty() && !location.owner().empty() && location.owner() != before) strike(location);
}

void RTSMap::ring(const std::string& locationID) {
  for (const auto& [id, location] : locations_) location->isRinged = id == locationID;
}

// One at a time, and only where the player looks.
void RTSMap::strike(const RTSLocation& target) {
  const Box view{0, 0, box().w, box().h};
  // While one strike is still there, another is dropped and not kept for later.
  if (strike_ || !view.holds(camera.toScreen(target.at, view))) return;
  Strike::Arms arms{.missile = "Missil_0" + std::to_string(platform().random.between(1, 7))};
  strike_ = sky_.make<Strike>(std::vector{&camera}, target.at, std::move(arms));
}

// Nobody sees the end of a strike in another arena.
void RTSMap::onHidden() {
  if (strike_) strike_->destroy();
}

// --- What the player sees of it

void RTSMap::onFrame(float dt) {
  // Runs once: refreshAll() sets hasNames_ as soon as the cities are loaded.
  if (!hasNames_ && u_.i.cities.loaded()) refreshAll();
  u_.i.worldMap.keepUp();
  // The order matters: the zoom learns the size, takes in what the player wants and makes its
  // step, and then the locations follow. If they followed earlier, they would stand where the
  // camera was a frame ago.
  zoom_.fit(box().size());
  if (!u_.activePopupUI()) look(dt);
  zoom_.frame(dt);
  follow();
  Layer::onFrame(dt);
}

void RTSMap::follow() {
  const Box view{0, 0, box().w, box().h};
  for (const auto& [id, location] : locations_) location->follow(camera, view);
}

void RTSMap::look(float dt) {
  const Pointer& pointer = platform().pointer;
  std::vector<Touch> fingers;
  for (const Touch& touch : pointer.touches)
    if (touch.owner == this) fingers.push_back(touch);
  if (fingers.size() == 1) zoom_.pan(fingers[0].moved);
  if (fingers.size() == 2) {
    auto apart = [](Point a, Point b) { return std::hypot(a.x - b.x, a.y - b.y); };
    const Touch &a = fingers[0], &b = fingers[1];
    zoom_.pan((a.moved + b.moved) * 0.5f);
    // The second distance is that of a frame ago, at minus moved. Fingers at x 100 and 300 that
    // moved by -10 and 10 are 200 apart now and were 180, so pinch() gets 20, while the pan above
    // gets 0.
    zoom_.pinch(apart(a.at, b.at) - apart(a.at - a.moved, b.at - b.moved), toLocal((a.at + b.at) * 0.5f));
  }
  constexpr float kKeys = 700;  // units of the screen in a second
  if (!pointer.editing()) zoom_.pan(Point{-pointer.axes.x, pointer.axes.y} * (kKeys * dt));
}

bool RTSMap::onWheel(Point steps) {
  if (!u_.activePopupUI()) zoom_.scroll(steps.y, toLocal(platform().pointer.at));
  return true;
}

void RTSMap::onRelease(Touch& touch) {
  constexpr float kTap = 10;
  Point way = touch.at - touch.start;
  // Start and end alone are compared, so a finger that wandered and came back still taps. A way of
  // (6, 8) is 10 long and is already a drag.
  if (std::hypot(way.x, way.y) >= kTap) return;
  auto isMeant = [&](const auto& entry) { return entry.second->shown() && entry.second->isReadAt(touch.at); };
  // If several locations match, the first by id wins, since the map is sorted by id.
  auto named = std::ranges::find_if(locations_, isMeant);
  locationPressed(named == locations_.end() ? "" : named->first);
}
