/*
 * Turns a landmark's name into the one press that brings the player nearer to it. The lookup
 * prefers a widget on show, else one behind a tab. The lists around it are scrolled before its
 * reach is tested, as that depends on where it then lies. What can be closed over it comes first,
 * then free ground for a layer, a drag for a building, or the widget itself. The ground last shown
 * stays in spot_, so that the hand doesn't jump between calls while the place still fits.
 */
#include "guide/WayFinder.h"

#include "city/City.h"
#include "engine/Platform.h"
#include "engine/ScrollView.h"
#include "engine/World.h"
#include "ui/TabView.h"

namespace {

constexpr float kLoose = 40;  // a finger finds no point; all around it has to do as well

// What hides it but pages whose tab can be pressed: nothing leads there.
std::optional<Node*> tabTo(Node& widget) {
  Node* tab = nullptr;
  for (Node* node = &widget; node; node = node->parent()) {
    if (node->on()) continue;
    auto* tabs = dynamic_cast<TabView*>(node->parent());
    tab = tabs ? tabs->tabOf(*node) : nullptr;
    if (!tab) return std::nullopt;
  }
  // The outermost hidden page has the last word, as its tab must be pressed before those within
  // it. Null, unlike nullopt, means that nothing up the tree is switched off.
  return tab;
}

void scrollTo(const Node& widget) {
  for (Node* above = widget.parent(); above; above = above->parent())
    if (auto* view = dynamic_cast<ScrollView*>(above)) view->reveal(widget);
}

}  // namespace

bool WayFinder::isIn(const Node& whole, const Node* node) {
  while (node && node != &whole) node = node->parent();
  return node;
}

WayFinder::Place WayFinder::find(std::string_view landmark) const {
  Place behind;
  for (Landmark* mark : u_.landmarks) {
    if (mark->name != landmark) continue;
    if (mark->widget().shown()) return {&mark->widget()};
    // The first one behind a tab is kept, but the search goes on: a later landmark of the same
    // name may be on show.
    if (behind.widget) continue;
    if (auto tab = tabTo(mark->widget()); tab && *tab) behind = {&mark->widget(), *tab};
  }
  return behind;
}

bool WayFinder::sees(std::string_view landmark) const { return find(landmark).widget; }

bool WayFinder::reaches(std::string_view landmark) const {
  const Node* widget = find(landmark).widget;
  return widget && u_.platform().pointer.reaches(*widget);
}

// The one that can be pressed now, unless what it takes away holds the place.
const WayOut* WayFinder::wayOut(const Node* from) const {
  for (const Landmark* mark : u_.landmarks) {
    if (!mark->name.empty() || !mark->widget().shown()) continue;
    auto* out = dynamic_cast<const WayOut*>(mark);
    // Without a place, from is null and lies in nothing, so whatever can be closed will do.
    if (out && !isIn(out->whole, from) && u_.platform().pointer.reaches(out->widget())) return out;
  }
  return nullptr;
}

Way WayFinder::to(std::string_view landmark, const BuildingKind* kind, bool drags) {
  Place place = find(landmark);
  Node* next = place.tab ? place.tab : place.widget;
  if (next) scrollTo(*next);
  const WayOut* out = wayOut(place.widget);
  // What opens takes the city's taps, also where it doesn't cover it.
  bool isInCity = dynamic_cast<Layer*>(next) || dynamic_cast<Thing*>(next);
  bool isFree = isInCity || (next && u_.platform().pointer.reaches(*next));
  bool hasButton = out && &out->widget() != &out->whole;
  if (hasButton && (!isFree || (isInCity && !drags)))
    return {.widget = &out->widget(), .box = out->widget().rect()};
  // If out is set and the place isn't free, out has no button of its own here. Bare ground is
  // shown instead, and isThere stays false, as that press is only a step on the way.
  if ((out && !isFree) || dynamic_cast<Layer*>(next)) {
    Way way = groundFor(kind ? *kind : kind::camp);
    way.isThere = isFree;
    return way;
  }
  if (!next) return {};
  if (auto* thing = dynamic_cast<Thing*>(next); thing && drags) return dragged(*thing);
  return {.widget = next, .box = next->rect(), .isThere = !place.tab};
}

// --- The ground

// Whatever point of the place he taps, the building can stay there.
bool WayFinder::fits(const Layer& ground, const BuildingKind& kind, Point at) const {
  // A place that City::inside would move isn't one where the building stays as shown.
  if (City::inside(kind, at) != at) return false;
  for (Point corner : {Point{}, Point{-kLoose, -kLoose}, Point{kLoose, -kLoose}, Point{-kLoose, kLoose},
                       Point{kLoose, kLoose}}) {
    Point here = at + corner;
    if (!u_.i.city.isFree(kind, City::inside(kind, here))) return false;
    // Free ground isn't enough: whatever lies over it would take the tap.
    if (u_.platform().pointer.under(ground.toScreen(here)) != &ground) return false;
  }
  return true;
}

Way WayFinder::groundFor(const BuildingKind& kind) {
  auto* ground = dynamic_cast<Layer*>(find("Ground").widget);
  if (!ground) return {};
  if (!spot_ || !fits(*ground, kind, *spot_)) {
    std::optional<Point> best;
    for (float y = ground::open.y; y <= ground::open.bottom(); y += 35)
      for (float x = ground::open.x; x <= ground::open.right(); x += 70) {
        Point at = City::inside(kind, {x, y});
        // Height counts double: 100 to the side gives 10000, 100 up or down gives 20000, so places
        // beside the middle win.
        auto far = [](Point p) { return p.x * p.x + 2 * p.y * p.y; };
        if ((!best || far(at) < far(*best)) && fits(*ground, kind, at)) best = at;
      }
    spot_ = best;
  }
  if (!spot_) return {.widget = ground, .box = ground->rect()};
  // Both corners are turned to the screen and sorted afterwards, so the box keeps a positive size
  // if the layer flips an axis.
  Point low = ground->toScreen(*spot_ - Point{kLoose, kLoose}),
        high = ground->toScreen(*spot_ + Point{kLoose, kLoose});
  return {.widget = ground,
          .box = {std::min(low.x, high.x), std::min(low.y, high.y), std::abs(high.x - low.x),
                  std::abs(high.y - low.y)}};
}

// A building that can't stay where it is goes to the nearest place where it can.
Way WayFinder::dragged(Thing& building) const {
  Way way{.widget = &building, .box = building.rect(), .isThere = true};
  const BuildingKind* kind = nullptr;
  for (const Landmark* mark : u_.landmarks)
    if (&mark->widget() == &building && !kind) kind = findBuildingKind(mark->name);
  if (!kind) return way;
  constexpr float kStep = 40, kFarthest = 1440;
  // Eight directions are tried at each distance from 40 to 1400, and the first free place ends the
  // search.
  for (float far = kStep; far < kFarthest; far += kStep)
    for (Point side : {Point{1, 0}, {-1, 0}, {0, 1}, {0, -1}, {1, 1}, {-1, 1}, {1, -1}, {-1, -1}}) {
      Point at = City::inside(*kind, building.at + side * far);
      if (!u_.i.city.isFree(*kind, at)) continue;
      const Layer& ground = building.layer();
      // The box's centre moves by as much as the building would on the screen, so the hand keeps
      // its hold on the picture.
      way.to = way.box.centre() + ground.toScreen(at) - ground.toScreen(building.at);
      return way;
    }
  return way;
}
