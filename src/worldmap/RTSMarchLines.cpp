/*
 * Keeps the marches as lines, grouped by the place to which they go, and draws them in one pass.
 * refresh() replaces the group of one place with what the arena's data says; draw() finds out from
 * the server's clock how far each march has come, so a line needs no refresh while it is under
 * way. MarchBand turns the two ends into a band beside the straight way, and both the line and its
 * unit are placed by it.
 */
#include "worldmap/RTSMarchLines.h"

#include <numbers>

#include "core/Units.h"
#include "storage/Database.h"
#include "worldmap/MapPlace.h"

namespace {

constexpr Colour kOwn{0, 0.85f, 0, 1}, kBrothers{1, 1, 0, 1}, kOthers{0.79f, 0, 0, 1};

constexpr float kDegrees = 180 / std::numbers::pi_v<float>;

}  // namespace

// --- MarchBand

MarchBand::MarchBand(Point from, Point to) {
  constexpr float kAside = 36;
  Point way = to - from;
  distance = std::hypot(way.x, way.y);
  forwardAngle = std::atan2(way.y, way.x) * kDegrees;
  // atan2 gives -180 to 180, but isMirrored() compares with 90 and 270. A way down to the left
  // comes as -135 and becomes 225, which is mirrored.
  if (forwardAngle < 0) forwardAngle += 360;
  float aside = way.x == 0 ? kAside / 2 : kAside;
  centre = (from + to) * 0.5f;
  // Shifts the centre at a right angle to the way. From (0, 0) to (100, 0) it goes to (50, -36),
  // and for the way back to (50, 36), so the two bands don't cover each other. Without a distance
  // there is no direction, and the division would fail.
  if (distance > 0) centre = centre + Point{way.y, -way.x} * (aside / distance);
}

Point MarchBand::at(float part) const {
  float along = (part - 0.5f) * distance, angle = forwardAngle / kDegrees;
  return centre + Point{std::cos(angle), std::sin(angle)} * along;
}

Point MarchBand::unitAt(float part) const {
  constexpr float kAbove = 25;
  float angle = forwardAngle / kDegrees;
  // The sign keeps the unit above its line in both directions. At 0 degrees the shift is (0, 25);
  // at 180 the vector points down, and times -25 it gives (0, 25) again.
  return at(part) + Point{-std::sin(angle), std::cos(angle)} * (isMirrored() ? -kAbove : kAbove);
}

// --- RTSMarchLines

RTSMarchLines::RTSMarchLines(Parent parent, const DataEngine& i) : Node(parent, Place::inside()), i_(i) {}

void RTSMarchLines::refresh(const std::string& target) {
  const MapPlace place(i_, target);
  Lines lines;
  // The order decides the colour: add() passes over a march whose id is already there, so one of
  // the player's own stays green even if it is listed again for the brotherhood or the city.
  add(lines, place.player()["marchData"], place, kOwn);
  add(lines, place.bro()["marchData"], place, kBrothers);
  add(lines, place.city()["marchData"], place, kOthers);
  lines_[target] = std::move(lines);
}

size_t RTSMarchLines::count() const {
  size_t all = 0;
  for (const auto& [target, lines] : lines_) all += lines.size();
  return all;
}

void RTSMarchLines::add(Lines& lines, FieldView marches, const MapPlace& to, Colour colour) {
  for (auto [umid, march] : marches) {
    const MapPlace from(i_, march["sourceCity"].text());
    if (!from || !to || lines.contains(umid)) continue;
    const Unit* unit = i_.units.getLargestUnit(march["units"]);
    lines.insert({umid,
                  {.band = {from.onMap(), to.onMap()},
                   .start = march["startTime"].GetNumber(),
                   .end = march["channelMarchEnd"].GetNumber(),
                   .colour = colour,
                   .unit = unit ? std::string(unit->name) : ""}});
  }
}

float RTSMarchLines::progress(const Line& line) const {
  // A march without a duration counts as arrived, which also avoids a division by zero. Before the
  // start the result is held at 0; above 1 it isn't held, as draw() leaves out everything from 1
  // on.
  if (line.end <= line.start) return 1;
  double part =
      static_cast<double>(i_.d.serverTime - line.start) / static_cast<double>(line.end - line.start);
  return static_cast<float>(std::max(0., part));
}

void RTSMarchLines::draw(Canvas& canvas) {
  constexpr float kDash = 13, kStep = 24, kUnit = 34;
  constexpr Value kMillisecondsPerStep = 700;
  const Camera& camera = above<Layer>().camera;
  const Box view{0, 0, box().w, box().h};
  // Runs from 0 to just under 24 in 700 milliseconds and starts again. The dashes repeat every 24
  // units, so the jump back can't be seen.
  const float moved =
      static_cast<float>(i_.d.serverTime % kMillisecondsPerStep) / kMillisecondsPerStep * kStep;

  struct Sign {
    const Line& line;
    Point at;
  };
  // Units are gathered first and drawn after all lines, so that no line runs across a unit. The
  // references in Sign hold because lines_ doesn't change while this draws.
  std::vector<Sign> units;
  auto drawWay = [&](const Line& line) {
    float part = progress(line);
    if (part >= 1) return;  // it has arrived; the server will say what became of it
    Point from = camera.toScreen(line.band.at(0), view), to = camera.toScreen(line.band.at(1), view);
    Box around{std::min(from.x, to.x), std::min(from.y, to.y), std::abs(to.x - from.x),
               std::abs(to.y - from.y)};
    if (around.grown(kUnit).common(view).empty()) return;
    Point way = to - from;
    float length = std::hypot(way.x, way.y);
    if (length < 1) return;
    way = way * (1 / length);
    canvas.line(from, to, colours::black.faded(0.5f), 7);
    canvas.line(from, to, line.colour.towards(colours::white, 0.6f), 3);
    // Begins one step before the line so that a dash slides in at its start. With moved at 20 the
    // first dash goes from -4 to 9 and is cut to 0 to 9; with 5 it ends at -6 and is left out.
    for (float at = moved - kStep; at < length; at += kStep) {
      float begin = std::max(0.f, at), end = std::min(length, at + kDash);
      if (begin < end) canvas.line(from + way * begin, from + way * end, line.colour, 5);
    }
    units.push_back({line, camera.toScreen(line.band.unitAt(part), view)});
  };
  for (const auto& [target, lines] : lines_)
    for (const auto& [umid, line] : lines) drawWay(line);
  for (const Sign& sign : units) {
    canvas.disc(sign.at, kUnit / 2 + 2, colours::black.faded(0.5f));
    canvas.disc(sign.at, kUnit / 2, sign.line.colour.towards(colours::white, 0.55f));
    const Box place{sign.at.x - kUnit / 2, sign.at.y - kUnit / 2, kUnit, kUnit};
    canvas.begin(place, {.wide = sign.line.band.isMirrored() ? -1.f : 1.f});  // it looks where it goes
    canvas.picture(sign.line.unit, {0, 0, kUnit, kUnit});
    canvas.end();
  }
}
