/*
 * Sends a walk over the area from time to time: generate() plans all its feet in advance, and
 * onFrame() sets them down one by one as prints that remove themselves. Walks without feet left
 * are dropped.
 */
#include "engine/AnimFootprints.h"

#include <numbers>

#include "engine/AnimFadeOut.h"
#include "engine/Bezier.h"

namespace {

constexpr float kDegrees = 180 / std::numbers::pi_v<float>;

class Print : public Thing {
 public:
  Print(Parent parent, const std::string& picture, Size size, Point place, float turn)
      : Thing(parent, picture, size) {
    at = place;
    pose.turn = turn;
  }

 private:
  AnimFadeOut fading_{this, 6, 1.5f, AnimFadeOut::removes};
};

float length(Point way) { return std::hypot(way.x, way.y); }

}  // namespace

void AnimFootprints::onFrame(float dt) {
  dt *= platform().clock.scale;
  if ((nextGenerate_ -= dt) <= 0) {
    nextGenerate_ = minInterval + randomInterval * static_cast<float>(platform().random.fraction());
    walks_.push_back(generate());
  }
  for (Walk& walk : walks_) {
    if ((walk.wait -= dt) > 0 || walk.feet.empty()) continue;
    // Added, not set: what the frame ran over counts for the next foot, and the rhythm holds.
    walk.wait += walk.gap;
    make<Print>(print_, foot, walk.feet.front().at, walk.feet.front().turn);
    walk.feet.pop_front();
  }
  std::erase_if(walks_, [](const Walk& walk) { return walk.feet.empty(); });
}

// From anywhere to an edge near by, or else across, in a slight bend.
AnimFootprints::Walk AnimFootprints::generate() {
  auto any = [this](double from, double to) {
    return static_cast<float>(platform().random.within(from, to));
  };
  auto aim = [&](float from, float half, double across) {
    float side = from < 0 ? -half : half;
    // With from -10 and half 40 the near edge is -40; going across gives 30 to 70, held at 40.
    return any(0, 1) > across ? side : std::clamp(from - side * any(1, 2), -half, half);
  };
  Point half{size.w * 0.4f, size.h * 0.4f};  // the outermost part stays free
  Point from{any(-half.x, half.x), any(-half.y, half.y)},
      to{aim(from.x, half.x, 0.3), aim(from.y, half.y, 0.5)};
  Point bend = from + Point{(to.x - from.x) * any(0.3, 0.68), (to.y - from.y) * any(0.3, 0.68)};
  // A curve with one bend written as a cubic: both handles reach two thirds of the way to it.
  Bezier way{from, (bend - from) * (2 / 3.f), (bend - to) * (2 / 3.f), to};
  // The way by the bend is no shorter than the curve. Below one step the walk has no feet and is
  // dropped at once.
  auto steps = static_cast<int>((length(bend - from) + length(to - bend)) / stepDistance);

  Walk walk{.feet = {}, .gap = any(0.45, 0.51), .wait = 0};
  for (int i = 0; i < steps; ++i) {
    Point left = way.GetPointAtTime(static_cast<float>(i) / static_cast<float>(steps));
    Point step = way.GetPointAtTime(static_cast<float>(i + 1) / static_cast<float>(steps)) - left;
    // The picture points up, so a heading along y gives 0 and one along x gives 90. `beside`
    // points ahead and to the right.
    float heading = std::atan2(step.y, step.x), turn = 90 - heading * kDegrees,
          beside = heading - any(0.8, 1.1);
    Point right = left + Point{std::cos(beside), std::sin(beside)} * footDistance;
    walk.feet.push_back({left, turn});
    walk.feet.push_back({right, turn + any(-4, 12)});
  }
  return walk;
}
