/*
 * Shows the city's records as things on the ground, and decides what a touch may do to them. At a
 * frame the pictures are matched with `i.city`, which stays the authority on what stands where.
 * Touches arrive through `onRelease`, `select`, `move` and `place`, and while `isBusy()` they do
 * nothing, except that a release closes open buttons. Moving and placing run through `placing_`,
 * whose `yes` writes to the city.
 */
#include "city/CtlBackLayer.h"

#include "city/CtlShopBuilding.h"
#include "core/StartOptions.h"
#include "ui/AnimWelcome.h"

CtlBackLayer::CtlBackLayer(UIEngine& engine) : Layer(engine.world, view_), u(engine), i(engine.i) {
  startHidden();
  tapped.connect([this](Point at) { u.open<CtlShopBuilding>(at); });
  i.city.changed.connect([this](const BuildingChange& change) {
    auto found = standing_.find(change.id);
    if (change.what == BuildingChange::reached && found != standing_.end()) found->second->sparkle();
  });
  // A larger depth lies further back. Standing buildings take their own y as depth, on a ground
  // that goes from -480 to 480, so 1920 and more puts the mark, the trees and the footprints
  // behind them, in that order.
  constexpr float kBelow = 2 * ground::whole.h;
  footprints_.depth = kBelow + 2;
  trees_.depth = kBelow + 1;
  trees_.isFree = [this](Point at) { return i.city.isFree(kind::factory, at); };
  chosen_.depth = kBelow;
  ripple_.pose.wide = 1.5f;
  greeting_.depth = -3 * kBelow;
  greeting_.make<AnimWelcome>().make<Landmark>("Welcome");
}

void CtlBackLayer::draw(Canvas& canvas) {
  // It reaches the edges of every screen, and keeps its proportions.
  Size size = box().size(), ground = ground::whole.size();
  // The larger ratio covers the screen: on 1440 by 1200 it is 1.25, so the ground becomes 1800
  // wide and 180 hang over on either side.
  float scale = std::max(size.w / ground.w, size.h / ground.h);
  ground = {ground.w * scale, ground.h * scale};
  canvas.picture(i.options.isGreenBG ? "bgGreen" : "ground",
                 {(size.w - ground.w) / 2, (size.h - ground.h) / 2, ground.w, ground.h});
}

// --- What the finger means

bool CtlBackLayer::isBusy() const {
  return !isComplete_ || moving() || u.activePopupUI() ||
         std::ranges::any_of(u.questions.children(), &Node::on);
}

void CtlBackLayer::onRelease(Touch& touch) {
  if (buttons_.building()) return buttons_.close();
  if (isBusy() || !hit(touch.at)) return;
  Point at = toWorld(touch.at);
  tapped({std::floor(at.x), std::floor(at.y)});
}

void CtlBackLayer::select(CtlBuildingAnimation& building) {
  if (!isBusy()) buttons_.setPopupButtons(building);
}

void CtlBackLayer::move(CtlBuildingAnimation& building) {
  if (isBusy()) return;
  buttons_.close();
  placing_.open(building, {.yes = [&building] { return building.building().move(building.at); }});
}

void CtlBackLayer::place(const BuildingKind& kind, Point at, std::function<Building(Point)> build) {
  if (isBusy()) return;
  buttons_.close();
  auto& building = make<CtlBuildingAnimation>(*this, kind, City::inside(kind, at));
  auto yes = [this, &building, build = std::move(build)] {
    if (!i.city.isFree(building.kind, building.at)) return false;
    if (Building built = build(building.at)) {
      building.id = built.id();
      // Entered at once, or `followRecords()` would find a record without a picture and make a
      // second one.
      standing_[built.id()] = &building;
    } else {
      building.destroy();
    }
    return true;
  };
  placing_.open(building, {.yes = yes, .no = [&building] { building.destroy(); }});
}

Box CtlBackLayer::placing() const {
  if (!moving()) return {};
  Box building = moving()->rect(), bar = placing_.rect();
  float x = std::min(building.x, bar.x), y = std::min(building.y, bar.y);
  return {x, y, std::max(building.right(), bar.right()) - x, std::max(building.bottom(), bar.bottom()) - y};
}

// Somebody else takes the screen.
void CtlBackLayer::onHidden() {
  placing_.no();
  buttons_.close();
}

// --- What stands there

void CtlBackLayer::onFrame(float dt) {
  followRecords();
  const CtlBuildingAnimation* chosen = buttons_.building();
  chosen_.show(chosen);
  if (chosen) chosen_.at = chosen->at;
  Layer::onFrame(dt);
}

void CtlBackLayer::followRecords() {
  std::erase_if(standing_, [](auto& entry) {
    auto& [id, shown] = entry;
    // An entry whose record no longer gives the same kind loses its picture; if the city still
    // lists the id, the loop below makes a new one.
    if (shown->building().kind() == shown->kind) return false;
    shown->destroy();
    return true;
  });
  // With 8 new buildings, three frames make 3, 3 and 2; the third gets to the end and lets the
  // finger in.
  int made = 0;
  for (const Building& building : i.city.buildings()) {
    if (standing_.contains(building.id())) continue;
    if (made++ == 3) return;  // a new city comes over some frames, and none of them is slow
    standing_[building.id()] =
        &make<CtlBuildingAnimation>(*this, building.kind(), building.at(), building.id());
  }
  isComplete_ = true;
}
