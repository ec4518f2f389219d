/*
 * Brings caps and units into line with the buildings. `dbFix` first unlocks the units of the
 * barracks, then sums what the storage buildings give; caps that already fit are not written
 * again. `unlockUnit` and `checkBroArmy` finish by passing changed units on to the sync.
 */
#include "core/Repair.h"

#include "core/BuildingKind.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "core/Units.h"
#include "engine/Platform.h"
#include "storage/Database.h"

namespace {

bool isReady(FieldView building, const BuildingKind& kind) {
  return building["type"] == kind.name && building["lv"] >= 1;
}

void updateUnits(DataEngine& i) {
  std::vector<std::pair<Value, std::string>> unlocked;
  for (FieldView building : i.d.db["buildings"]) {
    if (!isReady(building, kind::barrack)) continue;
    std::string unit = kind::barrack.level(i.d.db, building["lv"].GetNumber())["unlockUnit"].str();
    if (FieldView row = i.d.db["Units"][unit]) unlocked.emplace_back(row["unitPhase"].GetNumber(), unit);
  }
  // The highest phase first: the others then change nothing.
  std::ranges::sort(unlocked, std::greater());
  for (const auto& [phase, unit] : unlocked) unlockUnit(i, unit);
}

// What all buildings of the kind give together, on top of what everybody has. If the table tells nothing of
// one of them, what the player can store grows with the others, and does not shrink.
Value capOf(const DataEngine& i, const BuildingKind& kind) {
  Value sum = kind.stores.base, least = 0;
  for (FieldView building : i.d.db["buildings"]) {
    if (!isReady(building, kind)) continue;
    FieldView storage = kind.level(i.d.db, building["lv"].GetNumber())[kind.stores.field];
    // With a base of 100, one building giving 50 and one without an entry, the sum is 150; if the
    // stored cap is 400, it stays 400.
    if (!storage) least = fieldAt(FieldView(i.d.db), kind.stores.path).GetNumber();
    sum = safeAdd(sum, storage.GetNumber());
  }
  return std::max(sum, least);
}

}  // namespace

void dbFix(DataEngine& i) {
  updateUnits(i);
  updateCaps(i);
}

void checkBroArmy(DataEngine& i) {
  FieldView db = i.d.db;
  Field lent = i.d.db["units"]["broArmy"];
  if (!lent["own"] || !db["gameSettings"]["broControl"]["borrowRatio"]) return;
  // The room left and what is borrowed already make up the whole limit. With a limit of 100 and a
  // population of 8 for each unit, 20 units become 100 / 8 = 12.
  const Value one = unitPopulation(db, lent["unitType"].str(), lent["unitPhase"].GetNumber()),
              most = borrowRoom(db, db) + borrowedPopulation(db, db);
  const Value own = lent["own"].GetNumber(), kept = one > 0 ? std::min(own, most / one) : own;
  // A negative number differs from the floor of 0, and so is set right too.
  if (own == std::max<Value>(0, kept)) return;
  lent["own"] = std::max<Value>(0, kept);
  i.platform.log.info("修复联盟兵种超过限制 新人口 ", lent["own"].GetNumber());
  i.sync.setUnits();
}

void updateCaps(DataEngine& i) {
  for (const BuildingKind* kind : allBuildingKinds()) {
    if (kind->stores.counts != BuildingKind::Storage::Counts::summed) continue;
    Value cap = capOf(i, *kind);
    if (fieldAt(FieldView(i.d.db), kind->stores.path) != cap) {
      i.platform.log.info("DBEngine 修复 ", kind->stores.path, ' ', cap);
      numberAt(i.d.db, kind->stores.path).SetNumber(cap);
    }
    // The copy is corrected only where a number is there already; it isn't made.
    if (Field copy = fieldAt(Field(i.d.db), kind->stores.copy); copy.IsNumber() && copy != cap)
      copy.SetNumber(cap);
  }
}

void unlockUnit(DataEngine& i, std::string_view name) {
  Field unit = i.d.db["Units"].at(name);
  unit["unlock"] = true;
  Field own = i.d.db["units"].at(unit["unitType"].str());
  // A unit of the same or a lower phase stops here, so another run of the repair doesn't add its
  // strength twice.
  if (unit["unitPhase"].GetNumber() <= own["unitPhase"].GetNumber()) return;
  own["unitPhase"] = unit["unitPhase"];
  own["star"] = 1;
  i.units.updatePower();
  for (const char* what : {"atk", "health"})
    own[what] = std::max<Value>(0, safeAdd(own[what].GetNumber(), unit[what].GetNumber()));
  auto atk = static_cast<float>(own["atk"].GetNumber()),
       health = static_cast<float>(own["health"].GetNumber());
  // An atk of 100 and a health of 276 give 100 + 100 = 200, and from that a training time of about
  // 43.8.
  Value price = roundEven(atk + health / 2.76f);
  own["price"] = price;
  own["trainTime"] = std::pow(static_cast<float>(price), 0.556f) * 2.3f;
  i.sync.setUnits();
}
