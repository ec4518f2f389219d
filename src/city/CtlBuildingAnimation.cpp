/*
 * Turns a building's record and the finger on it into a picture that stands, squashes, moves or
 * turns red. `onPress` starts a clock that `onFrame` advances; after a second it asks the city to
 * move the building, and then `onDrag` leads it. An earlier release on the building asks for its
 * buttons. The record is looked up anew by `id`, which is empty while a new building still seeks
 * its place.
 */
#include "city/CtlBuildingAnimation.h"

#include <numbers>

#include "city/CtlBackLayer.h"
#include "core/Membership.h"
#include "storage/LngManager.h"
#include "ui/CtlAudio.h"

namespace {

constexpr float kLongPress = 1;     // seconds
constexpr float kSquashed = 0.25f;  // seconds
constexpr float kRoof = 0.7f;       // how far a building rises over its plot, in heights of the plot

// Where the plot lies in a picture.
constexpr float kPicture = 256, kPlotWidth = 235, kFront = 242;
constexpr Point kPlot{128, 184};
constexpr float kMargin = 6;  // of the ground, around a plot

constexpr float kLoose = 1.08f;  // larger while it is taken up

constexpr Colour kRed{0.8f, 0.1f, 0.05f};

}  // namespace

CtlBuildingAnimation::CtlBuildingAnimation(CtlBackLayer& city, const BuildingKind& itsKind, Point place,
                                           std::string itsId)
    : Thing(city, {}, itsKind.box),
      kind(itsKind),
      id(std::move(itsId)),
      city_(city),
      strips_(city, itsKind),
      news_(this, [this] { return kind == kind::foreignMinistry && hasBrotherhoodNews(city_.i); }) {
  at = place;
}

Building CtlBuildingAnimation::building() const { return city_.i.city[id]; }
bool CtlBuildingAnimation::isMoving() const { return city_.moving() == this; }
bool CtlBuildingAnimation::isColliding() const {
  const CtlBuildingAnimation* moving = city_.moving();
  // Its own id is left out, so the place that it comes from counts as free.
  if (moving == this) return !city_.i.city.isFree(kind, at, id);
  return moving && City::collide(moving->kind, moving->at, kind, at);
}

std::string CtlBuildingAnimation::caption() const {
  return id.empty() ? city_.i.lng.getText(kind.name) : building().title();
}

void CtlBuildingAnimation::sparkle() {
  Size all = boxNow().size();
  for (float part : {0.25f, 0.5f, 0.75f}) sparks_.burst({all.w * part, all.h / 2});
}

// --- The finger

void CtlBuildingAnimation::onPress(Touch& touch) {
  held_ = 0;
  sincePress_ = 0;
  grip_ = layer().toWorld(touch.at) - at;
  city_.u.ctlAudio.select(kind.sound);
}

// Until it moves, the grip follows the finger, so a drift during the long press makes no jump
// later: a grip of 10 and a drift of 5 give 15, and the building starts from where it stood.
void CtlBuildingAnimation::onDrag(Touch& touch) {
  Point finger = layer().toWorld(touch.at);
  if (isMoving())
    at = City::inside(kind, finger - grip_);
  else
    grip_ = finger - at;
}

void CtlBuildingAnimation::onRelease(Touch& touch) {
  held_.reset();
  if (hit(touch.at)) city_.select(*this);
}

// --- The picture

void CtlBuildingAnimation::onFrame(float dt) {
  sincePress_ += dt;
  if (held_ && (*held_ += dt) >= kLongPress) {
    held_.reset();
    city_.move(*this);
  }

  Building building = this->building();
  bool isMoving = this->isMoving();
  // The record has the last word unless the finger leads, so a move that is given up puts it back.
  if (building && !isMoving) at = building.at();
  // The lower on the ground, the nearer; what moves, at -3840, is in front of what stands.
  depth = isMoving ? -4 * ground::whole.h : at.y;
  picture = building ? building.picture() : kind.picture(1);
  bool isInTheWay = isColliding();
  tint = isInTheWay ? kRed : colours::white;
  astray_.name = isInTheWay && isMoving ? "Astray" : "";
  site_.show(!building || building.isUpgrading());
  strips_.show(building && !isMoving);
  if (building) strips_.set(building);
  if (kind.strip == BuildingKind::Strip::brotherhood) strips_.setAlarm(isBrotherhoodInWar(city_.i));
}

float CtlBuildingAnimation::unit() const { return boxNow().w / size.w; }

// A finger that points at the house means it, not what is behind it.
Box CtlBuildingAnimation::boxNow() const {
  // A plot 100 high at y 300 gets a roof of 70: the box starts at 230 and is 170 high, with the
  // same bottom.
  Box plot = Thing::boxNow();
  float roof = plot.h * kRoof;
  return {plot.x, plot.y - roof, plot.w, plot.h + roof};
}

void CtlBuildingAnimation::arrange() {
  Size all = boxNow().size();
  giveBox(site_, {all.w / 2 - 56, all.h - 58, 66, 44});
  giveBox(news_, {all.w / 4, all.h / 4, all.w / 2, 20});
}

void CtlBuildingAnimation::draw(Canvas& canvas) {
  Size all = boxNow().size();
  // The plot fills its ground but for the margins: 247 units less 12 are 235, so there a pixel of
  // the picture is one unit.
  float scale = unit() * (size.w - 2 * kMargin) / kPlotWidth * (isMoving() ? kLoose : 1);
  Point plot{all.w / 2, all.h - unit() * size.h / 2};
  // Halfway, after 0.125 seconds, the sine is 1: 6% wider and 12% lower. From 0.25 seconds on it
  // is practically 0.
  float squashed = std::sin(std::min(sincePress_ / kSquashed, 1.f) * std::numbers::pi_v<float>);
  float wide = scale * (1 + 0.06f * squashed), high = scale * (1 - 0.12f * squashed);
  float front = plot.y + (kFront - kPlot.y) * scale;  // stays where it is
  Box place{plot.x - kPlot.x * wide, front - kFront * high, kPicture * wide, kPicture * high};
  canvas.picture(picture, place, tint);
  if (site_.on()) canvas.picture("Scaffolding", place, tint);
}

// Both loops restart without a visible jump: the hammer swings from -20 to 40 and back, and the
// dust has faded out by then.
CtlBuildingAnimation::Site::Site(Parent parent) : Node(parent) {
  auto wave = [](float t) { return std::sin(t * std::numbers::pi_v<float>); };
  striking_.addEndless("striking", 0.7f, [wave](float t) { return Pose{.turn = 60 * wave(t) - 20}; });
  striking_.play("striking");
  flying_.addEndless("flying", 0.7f, [](float t) {
    return Pose{.move = {0, -8 * t}, .scale = 0.6f + 0.5f * t, .tint = {1, 1, 1, 1 - t}};
  });
  flying_.play("flying");
}
