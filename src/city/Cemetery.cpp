/*
 * Starts a summoning by writing its end into the building's record, and pays the units once that
 * is over.
 */
#include "city/Cemetery.h"

#include "core/Deeds.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "core/TimedWork.h"
#include "storage/Database.h"

namespace {
constexpr TimedWork kSummoning{"summoning", "harvestTime", &SyncMarks::setBuilding};
}

bool Cemetery::summon() {
  // Both times must have passed; they are drawn separately, so either may end first.
  if (kind() != kind::cemetery || kSummoning.isRunning(record()) ||
      i_.d.serverTime <= record()["summonUntil"].GetNumber())
    return false;
  Field record = change();
  record["summonUntil"] = i_.d.serverTime + i_.random.between(5 * kSecond, 10 * kSecond);
  kSummoning.startUntil(i_, record, i_.d.serverTime + i_.random.between(5 * kSecond, 10 * kSecond));
  i_.deeds.did(deed::summon);
  return true;
}

bool Cemetery::checkHarvest() {
  if (!kSummoning.finish(i_, change())) return false;
  // Half of level times loot: level 3 with 10 loot gives 15 undead.
  numberAt(i_.d.db, "units.undead").IncNumber(safeMultiply(lv(), record()["totalLoot"].GetNumber()) / 2);
  i_.sync.setUnits();
  return true;
}
