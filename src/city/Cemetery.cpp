#include "city/Cemetery.h"

#include "core/Deeds.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "storage/Database.h"

bool Cemetery::summon() {
  if (kind() != kind::cemetery || record()["summoning"].b() ||
      i_.d.serverTime <= record()["summonUntil"].GetNumber())
    return false;
  Field record = change();
  record["summoning"] = true;
  record["summonUntil"] = i_.d.serverTime + i_.random.between(5000, 10'000);
  record["harvestTime"] = i_.d.serverTime + i_.random.between(5000, 10'000);
  i_.sync.setBuilding();
  i_.d.syncLocalDB();
  i_.deeds.did(deed::summon);
  return true;
}

bool Cemetery::checkHarvest() {
  Value harvestTime = record()["harvestTime"].GetNumber();
  if (harvestTime == 0 || harvestTime > i_.d.serverTime) return false;
  Field record = change();
  record["summoning"] = false;
  record["harvestTime"] = 0;
  numberAt(i_.d.db, "units.undead").IncNumber(safeMultiply(lv(), record["totalLoot"].GetNumber()) / 2);
  i_.sync.setBuilding();
  i_.sync.setUnits();
  i_.d.syncLocalDB();
  return true;
}
