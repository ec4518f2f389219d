/*
 * Stores the queue limit of the barrack's new level and unlocks its unit, or logs a failure if the
 * units hold no such type.
 */
#include "city/Barrack.h"

#include "core/Repair.h"
#include "core/Sync.h"
#include "engine/Platform.h"
#include "storage/Database.h"

void barrackReached(DataEngine& i, Field record, FieldView level) {
  record["maxUnitQuene"] = level["maxUnitQuene"].GetNumber();
  std::string unit = level["unlockUnit"].str();
  if (i.d.db["units"][i.d.db["Units"][unit]["unitType"].str()]) {
    unlockUnit(i, unit);
    i.sync.setUnits();
  } else {
    i.platform.log.fail("the barrack opens an unknown unit: " + unit);
  }
}
