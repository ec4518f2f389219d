/*
 * Keeps the player's city directly in the database: buildings are handles made from the ids found
 * there, so no second list has to be kept in step. Building goes from whyNotBuild and isFree
 * through payment to create, which writes the record and starts its timer. From then on frame
 * moves everything: it completes what is due, pays production and runs the checks of special
 * buildings. start clears the time and fractions that frame gathers between calls.
 */
#include "city/City.h"

#include "city/Bank.h"
#include "city/BlackSuite.h"
#include "city/Cemetery.h"
#include "city/Evolution.h"
#include "city/Intelligence.h"
#include "city/Palace.h"
#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/GemUsage.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"

City::City(DataEngine& i) : Feature(i, "city") {
  i.gemUsage.add({.mode = "finishBuilding",
                  .event = "gemFinishBuilding",
                  .id = "buildingID",
                  .work = Building::kUpgrade,
                  .record = [&i](FieldView info) {
                    Building building = i.city[info["buildingID"].str()];
                    // At the last level there is no row to reach, so no record is handed out to be
                    // finished.
                    bool canEnd = bool(building.level(building.lv() + 1));
                    return canEnd ? Field(i.d.db["buildings"][building.id()]) : Field();
                  }});
  i.gemUsage.add({.mode = "finishCivilizationUpgrading",
                  .event = "gemFinishCivilizationUpgrading",
                  .id = "civilizationID",
                  .work = kEvolution,
                  .record = [&i](FieldView info) -> Field {
                    return i.d.db["civilizations"]["civilization" + info["civilizationID"].text()];
                  }});
}

// --- Who stands there

std::vector<Building> City::buildings() const {
  std::vector<Building> all;
  // Counters such as buildingCount lie among the records; having no known type, they drop out
  // here.
  for (auto [id, record] : FieldView(i_.d.db)["buildings"])
    if (findBuildingKind(record["type"].str())) all.push_back((*this)[id]);
  return all;
}

Building City::find(const BuildingKind& kind) const {
  for (const Building& building : buildings())
    if (building.kind() == kind) return building;
  return (*this)[""];
}

Value City::count(const BuildingKind& kind) const {
  return std::ranges::count_if(buildings(),
                               [&](const Building& building) { return building.kind() == kind; });
}

// --- What may be built

Value City::allowance(const BuildingKind& kind) const {
  // The palace is answered before the limits are read, because those stand in the row of the
  // palace level held. Without a limit there, a single kind may stand once and others not at all.
  // A limit of 3 for a single kind still means 1.
  if (!kind.level(i_.d.db, 1)) return 0;  // nobody knows what it costs
  if (kind == kind::palace) return 1;
  FieldView palace = kind::palace.level(i_.d.db, i_.goods.held(good::palaceLevel));
  FieldView limit = palace["max" + std::string(kind.name)];
  Value most = limit.GetNumber(kind.single ? 1 : 0);  // not every server limits what there is once
  return kind.single ? std::min<Value>(most, 1) : most;
}

Cost City::requirements(const BuildingKind& kind, Value lv) const {
  // Prices and gates come from the row of the level wanted, but the unit star from the row below:
  // for level 5, unlockUnit and starNeed are read at level 4.
  FieldView level = kind.level(i_.d.db, lv), below = kind.level(i_.d.db, lv - 1);
  Cost cost;
  if (FieldView price = level["buildMaterial"]; price && lv > 1)  // the king makes only upgrades cheaper
    cost.add({good::material, scaled(price.GetNumber(), i_.bm.getKingBuildingResBuff(kind))});
  else
    cost.add({good::material, price});
  if (FieldView gate = level[kind.gate.field]; gate > 0) cost.add({*kind.gate.good, gate});
  if (FieldView civilization = level["unlockCiv"]; civilization > 0)
    cost.add({good::civilization, civilization.Print(), 1});
  if (std::string unit = below["unlockUnit"].str(); !unit.empty())
    cost.add({good::unitStar, unit, below["starNeed"].GetNumber()});
  return cost;
}

// A kind at its limit is always refused as locked, whatever else is lacking, and create relies on
// that reason.
Refusal City::whyNotBuild(const BuildingKind& kind) const {
  Refusal why = i_.goods.lacking(requirements(kind, 1));
  if (count(kind) < allowance(kind)) return why;
  // Of a kind that is still closed he reads which palace opens it.
  std::erase_if(why.lacks, [](const Lot& lot) { return lot.good != &good::palaceLevel; });
  why.reason = Refusal::locked;
  if (why.lacks.empty()) why.key = "NoMoreBuildings";
  return why;
}

Building City::build(const BuildingKind& kind, Point at) {
  // Filled only when create has run within the payment. If it is still empty afterwards, no deed
  // is counted and the caller gets a handle that is false.
  std::string id;
  if (!whyNotBuild(kind) && isFree(kind, at))
    i_.goods.spend(requirements(kind, 1), "build", [&] { id = create(kind, at).id(); });
  if (!id.empty()) i_.deeds.did(deed::build, 1, kind.name);
  return (*this)[id];
}

Building City::create(const BuildingKind& kind, Point at) {
  // Only the lock is checked again, not the goods: build calls this while paying, when the price
  // may already be gone.
  if (whyNotBuild(kind).reason == Refusal::locked || !isFree(kind, at)) return (*this)[""];
  Value buildTime = kind.level(i_.d.db, 1)["buildTime"].GetNumber();
  BSONObject record{{"lv", 0}, {"type", kind.name}};
  record.Merge(BSONObject(kind.record.empty() ? "{}" : kind.record));
  record.Merge(BSONObject{{"x", floorWhole(at.x)},
                          {"y", floorWhole(at.y)},
                          {"z", 0},
                          {"rx", 0},
                          {"ry", 0},
                          {"rz", 0},
                          {"sx", 1},
                          {"sy", 1},
                          {"sz", 1}});

  Field buildings = i_.d.db["buildings"];
  // The last number given out, not how many stand there. With 7 here and a record "8" present, the
  // new building becomes "9".
  Value number = buildings["buildingCount"].GetNumber();
  while (buildings.HasField(std::to_string(++number))) {
  }
  std::string id = std::to_string(number);
  buildings["buildingCount"] = number;
  buildings[id] = record;
  // Counted after the record is in, so the new building is included.
  buildings[kind.key("Nr")] = count(kind);
  // The timer goes into the stored record; the local one has been copied in before and would be
  // lost.
  Building::kUpgrade.start(i_, buildings[id], buildTime);
  tell({id, kind, BuildingChange::created});
  return (*this)[id];
}

// Creation may happen in the middle of a payment, so listeners hear of it through afterPayment.
// The change is captured by copy, as the caller's may be gone by then.
void City::tell(const BuildingChange& change) {
  i_.goods.afterPayment([this, change] { changed(change); });
}

Value City::hourly(const BuildingKind& kind) const {
  const BuildingKind::Production& produces = kind.produces;
  if (!produces.good) return 0;
  Value made = 0;
  for (const Building& building : buildings())
    if (building.kind() == kind) made = safeAdd(made, building.hourly());
  // The boost is applied once, to the sum: 1000 with a bonus of 0.25 is scaled by 1.25.
  return scaled(made, 1 + (i_.bm.*produces.bonus)());
}

Value City::getBuildingMaxUpgrade() const { return i_.d.db["buildings"]["maxUpgrade"].GetNumber(); }

Value City::getBuildingUpgradeQuota() const {
  // With 2 slots and two running upgrades, one of them without a next level, 1 slot is free.
  return getBuildingMaxUpgrade() - std::ranges::count_if(buildings(), [](const Building& building) {
           return building.isUpgrading() && building.level(building.lv() + 1);  // others never end
         });
}

void City::directUpgardePalaceToLv(Value lv) {
  // Only ever raises the palace: one at level 5 stays there when asked for 3.
  if (Building palace = find(kind::palace); palace && palace.lv() < lv) palace.reach(lv);
}

// --- Places

namespace {

Box boxOf(const BuildingKind& kind, Point at) {
  return {at.x - kind.box.w / 2, at.y - kind.box.h / 2, kind.box.w, kind.box.h};
}

}  // namespace

// Moves a wished centre to the nearest spot where the whole box lies on open ground, then out of
// the first button corner it touches. Other buildings don't count here; isFree looks at those.
Point City::inside(const BuildingKind& kind, Point at) {
  Size half{kind.box.w / 2, kind.box.h / 2};
  Point place{std::clamp(std::floor(at.x), ground::open.x + half.w, ground::open.right() - half.w),
              std::clamp(std::floor(at.y), ground::open.y + half.h, ground::open.bottom() - half.h)};
  for (const Box& corner : ground::buttons) {
    if (boxOf(kind, place).common(corner).empty()) continue;
    // Out of it, by the shorter way.
    float beside = corner.x > 0 ? corner.x - half.w : corner.right() + half.w;
    // For a corner at 0, 0 of 100 by 80 and a half size of 20, a centre at 110, 70 could go to x
    // 120 or y 100. The way of 10 beats that of 30, so it lands at 120, 70.
    float above = corner.bottom() + half.h;
    if (std::abs(place.x - beside) < above - place.y) return {beside, place.y};
    return {place.x, above};
  }
  return place;
}

bool City::collide(const BuildingKind& one, Point at, const BuildingKind& other, Point there) {
  // Only the wished place is rounded down, as create does when storing it; the other is taken as
  // it stands.
  return !boxOf(one, {std::floor(at.x), std::floor(at.y)}).common(boxOf(other, there)).empty();
}

// The building named by moved is left out, or it would block its own new place when shifted a
// little.
bool City::isFree(const BuildingKind& kind, Point at, std::string_view moved) const {
  return std::ranges::none_of(buildings(), [&](const Building& other) {
    return other.id() != moved && collide(kind, at, other.kind(), other.at());
  });
}

// --- Its work

void City::start() {
  for (const Building& building : buildings()) {
    // One whose stored place lies off the ground is put in the middle of the coordinates, 0, 0, so
    // it can be reached again.
    if (ground::whole.holds(building.at())) continue;
    Field record = i_.d.db["buildings"][building.id()];
    record["x"] = 0;
    record["y"] = 0;
  }
  if (Building palace = find(kind::palace); palace.lv() > 0)
    palaceReached(i_, palace.lv(), palace.level(palace.lv()));  // other devices don't tell this
  passed_.clear();
  owed_.clear();
}

void City::frame(double dt) {
  auto isDue = [this](FieldView record) { return Building::kUpgrade.isDue(i_, record); };
  // A look at the raw records first, so the list of workers is made only in a frame where
  // something is due.
  if (std::ranges::any_of(FieldView(i_.d.db)["buildings"], isDue))
    for (Building& building : workers())
      work(building, [&] {
        if (building.isDue()) building.complete();
      });

  // How often something was due. What remains of the time counts for the next time, at any frame rate.
  auto due = [&](std::string_view what, double period) {
    double& passed = passed_[what];
    passed += dt;
    // With a period of 60 and 125 seconds passed, this gives 2 and keeps 5 for later.
    Value times = floorWhole(passed / period);
    passed -= static_cast<double>(times) * period;
    return times;
  };
  // Kind names share the map passed_ with "stamina", "second" and "intelligence", so no producing
  // kind may bear one of those names.
  for (const BuildingKind* kind : allBuildingKinds())
    if (kind->produces.good)
      if (Value times = due(kind->name, kind->produces.interval)) produce(*kind, times);
  // The test also keeps a period of 0 from reaching the division in due.
  if (double minutes = staminaMinutes(i_); minutes > 0)
    if (Value points = due("stamina", minutes * 60)) i_.goods.incStamina(points);
  // After a long frame this still runs once, however many seconds were due.
  if (due("second", 1)) everySecond();
  if (due("intelligence", 30)) updateLocalInfo(i_);
}

void City::produce(const BuildingKind& kind, Value times) {
  const auto& produces = kind.produces;
  float factor = 1 + (i_.bm.*produces.bonus)();
  // One remainder for the whole kind, handed from building to building and on to the next round.
  double& owed = owed_[kind.name];  // below 0: too much was paid
  for (const Building& building : workers()) {
    if (building.kind() != kind || building.lv() < 1) continue;
    // The share of one round: 600 per unit of 3600, with an interval of 60, makes 10.
    Value made = building.level(building.lv())["auto"].GetNumber() / (produces.unit / produces.interval);
    double due = owed + static_cast<double>(static_cast<float>(made) * factor) * static_cast<double>(times);
    // Two buildings that make 10 each, with a factor of 1.04: the first is due 10.4, pays 10 and
    // leaves 0.4; the second is due 10.8, pays 11 and leaves -0.2. So rounding never adds up over
    // time.
    Value paid = roundEven(due);
    owed = due - static_cast<double>(paid);
    i_.goods.inc(*produces.good, "", paid, "produce");
  }
}

void City::everySecond() {
  for (const Building& building : workers()) {
    // Each building is wrapped on its own, so an exception in one doesn't keep the rest from their
    // turn.
    work(building, [&] {
      if (building.kind() == kind::bank) Bank(building).checkHarvest();
      if (building.kind() == kind::blackSuite) BlackSuite(building).checkMarch();
      if (building.kind() == kind::cemetery) Cemetery(building).checkHarvest();
      if (building.kind() == kind::evolutionLab) checkCivilizations(i_, building.lv());
    });
  }
}

// A building that the game or its tables don't know does nothing, and the others go on.
std::vector<Building> City::workers() {
  std::vector<Building> all;
  for (auto [id, record] : FieldView(i_.d.db)["buildings"]) {
    Building building = (*this)[id];
    // Must come before the type check, or the plain counters beside the records would be reported
    // as unknown buildings. A building at level 0 is then checked against row 1, the one it is
    // growing into.
    if (!record.IsObject()) continue;
    if (!building)
      report(id, "has the unknown type " + record["type"].Print());
    else if (!building.level(std::max<Value>(1, building.lv())))
      report(id, "has a level that is not in the table");
    else
      all.push_back(building);
  }
  return all;
}

void City::work(const Building& building, const std::function<void()>& what) {
  try {
    what();
  } catch (const std::exception& error) {
    report(building.id(), error.what());
  }
}

void City::report(const std::string& id, const std::string& problem) {
  // One entry for each building as long as this City lives, though the checks run again and again.
  // A later, different problem of the same building is not logged.
  if (reported_.insert(id).second) i_.platform.log.fail("building " + id + ": " + problem);
}
