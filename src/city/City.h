// The player's city: which buildings stand there and where, what more he may build, and the work that they do
// by themselves, seen or not.
//
//   i.city.changed.connect([this](const BuildingChange& change) { ... });
//   for (const Building& building : i.city.buildings()) ...
#pragma once

#include "city/Building.h"
#include "core/Notice.h"

struct BuildingChange {
  enum What { created, reached, removed };
  What what;
  std::string id;
  const BuildingKind& kind;
  Value lv = 0;  // the one reached
};

// The ground on which buildings stand, in its own units: its middle is (0, 0), and y grows upwards.
namespace ground {
inline constexpr Box whole{-720, -480, 1440, 960};
inline constexpr Box open{-710, -470, 1420, 810};   // what the main screen leaves free,
inline constexpr Box buttons{350, -480, 370, 470};  // but for this corner of it
}  // namespace ground

class City {
 public:
  explicit City(DataEngine& i) : i_(i) {}

  void start();  // a player is here: his buildings work from now on
  void frame(double dt);

  Notice<const BuildingChange&> changed;

  // --- Who stands there
  std::vector<Building> buildings()
      const;  // the oldest first; without records of which nobody knows the kind
  Building operator[](std::string_view id) const { return {i_, std::string(id)}; }
  Building find(const BuildingKind& kind) const;  // the first of its kind; `false` if there is none

  // --- What may be built
  Value count(const BuildingKind& kind) const;
  Value allowance(const BuildingKind& kind) const;
  // The price of a level, and the conditions for it. An upgrade and a new building are paid with this.
  Cost requirements(const BuildingKind& kind, Value lv) const;
  // Begins to build it. Nothing is taken for it here. `false`: one more is not allowed, or the place is not
  // free.
  Building create(const BuildingKind& kind, Point at);

  Value getBuildingUpgradeQuota() const;  // how many more can be under way
  Value getBuildingMaxUpgrade() const;

  // --- Places: the middle of a building, in whole units
  static Point inside(const BuildingKind& kind, Point at);  // the nearest place on the open ground
  // Whether a building could stand there; `except` is the one that is being moved.
  bool isFree(const BuildingKind& kind, Point at, std::string_view except = {}) const;

 private:
  DataEngine& i_;
};
