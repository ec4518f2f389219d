/*
 * Finds a point on the map picture for any place. A place's own point is tried first, from the
 * settings, the table here or its degrees. One without is lined up beside its nation's capital, in
 * a column that depends on the order of the settings.
 */
#include "worldmap/MapPoint.h"

#include "core/Cities.h"
#include "storage/Database.h"
#include "worldmap/CtlRTSZoom.h"

namespace {

constexpr std::string_view kThrone = "Throne";
constexpr std::pair<std::string_view, Point> kNoCities[] = {
    {kThrone, {1911, 1103}}, {"rally1", {1570, 488}}, {"rally2", {1889, 1575}}, {"rally3", {2890, 1512}},
    {"rally4", {3914, 819}}, {"rally5", {774, 1512}}, {"rally6", {319, 693}}};

FieldView locations(const DataEngine& i) { return FieldView(i.d.db)["gameSettings"]["RTSLocations"]; }

// The first source that knows the place wins, so settings override the table and the table
// overrides the degrees. A city at lo 0 and la 4800 lies at x 2048, y 1166 - 756.1 = 409.9; north
// is up, so y falls as la grows.
std::optional<Point> ownPoint(const DataEngine& i, std::string_view id) {
  auto number = [](FieldView value) { return static_cast<float>(value.GetNumber()); };
  if (FieldView told = locations(i)[id]; told["x"] && told["y"])
    return Point{number(told["x"]), number(told["y"])};
  for (const auto& [name, at] : kNoCities)
    if (name == id) return at;
  // Its hundredths of a degree, on the picture of the world.
  if (FieldView city = i.cities.cityData[id])
    return Point{2048 + 0.11377f * number(city["lo"]), 1166 - 0.15752f * number(city["la"])};
  return {};
}

// Those of one nation stand in columns of three, on the side of the map's middle.
Point besideCapital(const DataEngine& i, std::string_view id) {
  constexpr float kApart = 258, kEdge = 100;
  const std::string nation = locations(i)[id]["co"].text();
  // Counts the places of the same nation before this one that also lack a point, which gives each
  // its own slot.
  int before = 0;
  for (auto [other, place] : locations(i)) {
    if (other == id) break;
    if (place["co"] == nation && !ownPoint(i, other)) ++before;
  }
  // The throne stands in the table above, so its point is always there to fall back on.
  const Point capital = ownPoint(i, i.cities.countryCapitalMap[nation].str()).value_or(*ownPoint(i, kThrone));
  const float side = capital.x < CtlRTSZoom::map.w / 2 ? kApart : -kApart;
  // With 4 before it a place gets 4 % 3 - 1 = 0, level with the capital, and column 4 / 3 + 1 = 2,
  // which is 516 away.
  const float y = capital.y + static_cast<float>(before % 3 - 1) * kApart;
  return {capital.x + static_cast<float>(before / 3 + 1) * side,
          std::clamp(y, kEdge, CtlRTSZoom::map.h - kEdge)};
}

}  // namespace

Point mapPoint(const DataEngine& i, std::string_view id) {
  std::optional<Point> own = ownPoint(i, id);
  return own ? *own : besideCapital(i, id);
}
