/*
 * Plays an air strike from one running age: the plane flies a curve and then straight on, the
 * missile falls, blasts follow, and the cameras shake. Places in flight are worked out anew from
 * the age, not added up. The age follows the clock's scale, which the strike itself lowers for a
 * while. It destroys itself when the calm has come, the plane is hidden and the last blast is
 * gone.
 */
#include "ui/Strike.h"

#include <numbers>

#include "engine/Motion.h"
#include "engine/Platform.h"

namespace {

// Seconds since the start.
constexpr float kCurve = 2.5f;               // for the whole way to the target,
constexpr float kStraight = 0.75f * kCurve;  // which the plane leaves here
constexpr float kLaunch = 0.55f * kCurve;
// The missile leaves at 1.375 seconds and hits at 3.175.
constexpr float kImpact = kLaunch + 1.8f;
constexpr float kCalm = kImpact + 3;
constexpr float kSlow = kImpact + 1;

constexpr float kSlowFor = 3, kSlowScale = 0.3f;
// The smaller ones that follow the large one.
constexpr int kBlasts = 6;

// On the screen.
constexpr float kPlane = 130, kMissile = 90, kBlast = 240;
constexpr float kSpeed = 390;  // once it flies straight
constexpr float kShake = 14;

constexpr float kDegrees = 180 / std::numbers::pi_v<float>;

float heading(Point way) { return std::atan2(way.y, way.x); }
float upright(float heading) { return 90 - heading * kDegrees; }  // for a picture that points upwards

}  // namespace

// Members are set up in the order of the header: `isAura_` must read the explosion's name before
// it is moved away, and `unit_` must be there before missile and plane take their sizes.
Strike::Strike(Parent parent, std::vector<Camera*> shaken, Point target, Arms arms)
    : Node(parent),
      layer_(above<Layer>()),
      screen_{0, 0, layer_.box().w, layer_.box().h},
      shaken_(std::move(shaken)),
      target_(target),
      isAura_(arms.explosion == "greenAura" || arms.explosion == "GreenAura"),
      explosion_(isAura_ ? "greenAura" : std::move(arms.explosion)),
      unit_(1 / layer_.camera.scale(screen_)),
      missile_(this, std::move(arms.missile), {kMissile * unit_, kMissile * unit_}),
      plane_(this, std::move(arms.plane), {kPlane * unit_, kPlane * unit_}) {
  // It comes from the far corner, in a wide bend.
  Point seen = layer_.camera.toView(target, screen_);
  // A target in the left half has the plane start beyond the right edge, and likewise for up and
  // down.
  Point from = layer_.camera.fromView({seen.x < 0.5f ? 1.1f : -0.1f, seen.y < 0.5f ? 1.1f : -0.1f}, screen_);
  auto swing = [this](float length) {
    auto part = static_cast<float>(platform().random.within(-1, 1));
    // A random part near zero is raised to 0.2, so the bend is never flat: 0.05 gives 0.4 of the
    // screen's length.
    return 2 * length * unit_ * std::copysign(std::max(0.2f, std::abs(part)), part);
  };
  way_ = {from, (target - from) * 0.5f + Point{swing(screen_.w), swing(screen_.h)}, {}, target};
  // Puts both in their places before the first frame.
  fly(0);
  fall();
}

void Strike::onFrame(float dt) {
  // Takes the time before it is scaled, or the slow motion would stretch its own length. Its 3
  // seconds move the age by only about 0.9.
  slowDown(dt);
  dt *= platform().clock.scale;
  // Asked before and after the age moves, so that the frame in which the shaking ends still sets
  // the cameras back.
  bool shook = shakes();
  age_ += dt;
  if (plane_.on()) fly(dt);
  fall();
  if (age_ >= kImpact) burst(dt);
  if (shook || shakes()) shake();
  // Missile and plane are the two that remain.
  bool isAlone = children().size() == 2;  // the blasts are over
  if (age_ >= kCalm && !plane_.on() && isAlone) destroy();
}

// --- In the air

Strike::Flight Strike::planeAt(float age) const {
  // The curve is left at 0.75 of its way; from there the plane keeps the heading it had and goes
  // on in a straight line.
  float part = std::min(age, kStraight) / kCurve;
  Point at = way_.GetPointAtTime(part);
  float to = heading(way_.GetPointAtTime(part + 0.01f) - at);
  float straight = std::max(0.f, age - kStraight) * kSpeed * unit_;
  return {at + Point{std::cos(to), std::sin(to)} * straight, to};
}

void Strike::fly(float dt) {
  Flight now = planeAt(age_);
  plane_.at = now.at;
  plane_.pose.turn = upright(now.heading);
  // Tilts most at 1.25 seconds, halfway through the curve: 45 degrees, drawn as about 0.71 of the
  // width.
  float bank = 45 * std::max(0.f, 1 - std::abs(2 * age_ / kCurve - 1));
  plane_.pose.wide = std::cos(bank / kDegrees);

  Point seen = layer_.camera.toView(now.at, screen_);
  bool isFar = std::max(std::abs(seen.x - 0.5f), std::abs(seen.y - 0.5f)) > 0.8f;
  // The time out of sight counts up only when the first two conditions hold, and after 2 seconds
  // the plane is hidden.
  if (age_ >= kStraight && isFar && (unseen_ += dt) >= 2) plane_.hide();
}

void Strike::fall() {
  missile_.show(age_ >= kLaunch && age_ < kImpact);
  constexpr float kTurns = 4;  // radians a second
  Flight from = planeAt(kLaunch);
  float time = age_ - kLaunch, fallen = time / (kImpact - kLaunch);
  // The shorter way round: 270 degrees to one side become 90 to the other.
  float turn = std::remainder(heading(target_ - from.at) - from.heading, 2 * std::numbers::pi_v<float>);
  missile_.at = from.at + (target_ - from.at) * fallen;
  missile_.pose.turn =
      upright(from.heading + std::copysign(std::min(std::abs(turn), kTurns * std::max(0.f, time)), turn));
  missile_.pose.scale = 1 - 0.5f * fallen;
}

// --- On the ground

void Strike::burst(float dt) {
  // The first blast comes at once. An aura has no other; otherwise six more follow, and the pause
  // runs down in the last condition.
  if (blasts_ > 0 && (isAura_ || blasts_ > kBlasts || (nextBlast_ -= dt) > 0)) return;
  Random& random = platform().random;
  auto any = [&](double from, double to) { return static_cast<float>(random.within(from, to)); };
  if (blasts_++ == 0) {
    explode(target_, kBlast, kCalm - kImpact);
  } else {
    Point beside{any(-1, 1) * any(50, 120), any(-1, 1) * any(50, 120)};
    explode(target_ + beside * unit_, kBlast * any(0.25, 0.5), 0.8f);
  }
  nextBlast_ = any(0.1, 0.4);
}

// The blast is a child that removes itself when its motion ends, which `onFrame` waits for.
void Strike::explode(Point at, float size, float seconds) {
  auto& blast = make<Thing>(explosion_, Size{size * unit_, size * unit_});
  blast.at = at;
  auto& motion = blast.make<Motion>();
  auto course = [seconds](float part) {
    // Grows fast, to about 0.63 after a tenth of a second; the fading begins at half time.
    float time = part * seconds, grown = 1 - std::exp(-10 * time), flicker = 1 + 0.06f * std::sin(time * 31);
    return Pose{.scale = grown * flicker, .turn = 30 * part, .tint = {1, 1, 1, std::min(1.f, 2 - 2 * part)}};
  };
  motion.add("burst", seconds, course, [&blast] { blast.destroy(); });
  motion.play("burst");
}

bool Strike::shakes() const { return !isAura_ && age_ >= kImpact && age_ < kCalm; }

void Strike::shake() {
  auto wander = [this](float speed) { return std::sin(age_ * speed) * std::cos(age_ * speed * 0.37f); };
  Point by = shakes() ? Point{wander(61), wander(53)} * kShake : Point{};
  // The shift is meant in units of the screen, so each camera divides it by its own scale.
  for (Camera* camera : shaken_) camera->shake = by * (1 / camera->scale(screen_));
}

void Strike::slowDown(float dt) {
  if (isAura_ || age_ < kSlow || slowed_ >= kSlowFor) return;
  slowed_ += dt;
  // The step that completes the time sets the clock back to 1.
  platform().clock.scale = slowed_ < kSlowFor ? kSlowScale : 1;
}

// Another strike that goes on says what it needs in its next frame.
void Strike::onHidden() {
  // Ended early, it takes back only what it has under way, the shaking and the slow clock.
  if (shakes())
    for (Camera* camera : shaken_) camera->shake = {};
  if (slowed_ > 0 && slowed_ < kSlowFor) platform().clock.scale = 1;
}

void Strike::draw(Canvas& canvas) {
  if (age_ >= kCalm) return;
  Colour alert =
      (isAura_ ? Colour::rgb(0x27c24a) : Colour::rgb(0xe02a18)).faded(0.45f * std::abs(std::sin(age_)));
  Size size = box().size();
  float half = size.h / 2;
  // The colour is strongest at the upper and lower edges and weakest in the middle.
  canvas.shade({0, 0, size.w, half}, alert, alert.faded(0.25f));
  canvas.shade({0, half, size.w, half}, alert.faded(0.25f), alert);
}
