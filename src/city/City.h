// The player's city: which buildings stand there and where, what more he may build, and the work that they do
// by themselves, seen or not.
//
//   for (const Building& building : i.city.buildings()) ...
//   i.city.changed.connect([this](const BuildingChange& change) { ... });
#pragma once

#include "city/Building.h"
#include "core/Feature.h"
#include "core/Notice.h"

struct BuildingChange {
  std::string id;
  const BuildingKind& kind;
  enum What { created, reached, removed } what;
  Value lv = 0;  // the one reached
};

// The ground on which buildings stand, in its own units: its middle is (0, 0), and y grows upwards.
namespace ground {
inline constexpr Box whole{-720, -480, 1440, 960};
inline constexpr Box open{-710, -315, 1420, 655};  // what the main screen leaves free,
inline constexpr Box buttons[] = {{-720, -480, 168, 317}, {552, -480, 168, 317}};  // but for its corners
}  // namespace ground

class City : public Feature {
 public:
  explicit City(DataEngine& i);

  void addPanels(UIEngine& u) override;
  void start() override;
  void frame(double dt) override;  // its work, which depends on nothing else

  Notice<const BuildingChange&> changed;
  void tell(const BuildingChange& change);  // raises it

  Value hourly(const BuildingKind& kind) const;  // what all buildings of a kind make in an hour

  // --- Who stands there
  std::vector<Building> buildings() const;        // the oldest first; those of an unknown kind are left out
  Building find(const BuildingKind& kind) const;  // the first of its kind; `false` if there is none
  Building operator[](std::string_view id) const { return {i_, std::string(id)}; }

  // --- What may be built
  Value count(const BuildingKind& kind) const;
  Value allowance(const BuildingKind& kind) const;
  // The price of a level, and the conditions for it.
  Cost requirements(const BuildingKind& kind, Value lv) const;
  Refusal whyNotBuild(const BuildingKind& kind) const;  // `locked`: one more is not allowed
  // Begins to build it, and takes the price. `false`: that is refused, or it can't stand there.
  Building build(const BuildingKind& kind, Point at);
  Building create(const BuildingKind& kind, Point at);  // the same for nothing

  Value getBuildingUpgradeQuota() const;  // how many more can be under way
  Value getBuildingMaxUpgrade() const;
  void directUpgardePalaceToLv(Value lv);

  // --- Places for the middle of a building, in whole units
  static Point inside(const BuildingKind& kind, Point at);  // the nearest one on the open ground
  // Whether two buildings would stand in each other's way. The first one can still follow the finger.
  static bool collide(const BuildingKind& one, Point at, const BuildingKind& other, Point there);
  // Whether a building of that kind could stand there. `moved` is one that would leave its place.
  bool isFree(const BuildingKind& kind, Point at, std::string_view moved = {}) const;

 private:
  std::vector<Building> workers();
  void work(const Building& building, const std::function<void()>& what);
  void produce(const BuildingKind& kind, Value times);
  void everySecond();
  void report(const std::string& id, const std::string& problem);

  std::map<std::string_view, double> passed_;  // seconds since the last time, by what is done
  std::map<std::string_view, double> owed_;    // what rounding has kept back, by the kind of building
  std::set<std::string> reported_;             // buildings of which the log has a line
};
