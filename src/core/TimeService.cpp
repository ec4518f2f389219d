/*
 * Pays a player for an absence, from the time in "lastServerTime" to the server's time now, with
 * what the buildings produced and with stamina. Until updateOfflineIncome() has set
 * offlineFinished_, update() writes nothing, so a save made before the payment keeps the old time
 * and the absence stays owed. setClock() runs the same payment again when the clock leaps.
 */
#include "core/TimeService.h"

#include "core/Analytics.h"
#include "core/BuffManager.h"
#include "core/Goods.h"
#include "core/TimedWork.h"
#include "storage/Database.h"

void TimeService::updateOfflineIncome() {
  Field db = i_.d.db;
  Value online = i_.d.serverTime, offline = db["playerInfo"]["lastServerTime"].GetNumber();
  if (offline <= 0 || offline > online) offline = online;
  // First of all: an error below must not make the next start pay again.
  offlineFinished_ = true;
  // The start of the absence was read above, so the new time can be noted before anything is paid.
  update();

  for (const BuildingKind* kind : allBuildingKinds()) {
    const auto& produces = kind->produces;
    if (!produces.good) continue;
    Value length = (i_.bm.*produces.away)(offline, online), sum = 0;
    for (Field building : db["buildings"]) {
      Value lv = building["lv"].GetNumber();
      if (lv < 1 || building["type"] != kind->name) continue;
      sum = safeAdd(sum, safeMultiply(kind->level(db, lv)["auto"].GetNumber(), length));

      // A money print that has come to its end.
      if (*kind == kind::bank && kMoneyPrint.finish(i_, building))
        sum = safeAdd(sum, building["harvestMoney"].GetNumber());
    }
    i_.goods.inc(*produces.good, "", sum);
    i_.analytics.event("OfflineResource", produces.event, produces.event, sum);
  }

  Value staminaRecMin = db["gameSettings"]["pvpControl"]["staminaRecMin"].GetNumber();
  // Whole steps count: 25 minutes at 10 a step give 2. The bound of 1 keeps a setting of 0 from
  // dividing by zero.
  i_.goods.incStamina((online - offline) / kMinute / std::max<Value>(1, staminaRecMin));
}

void TimeService::update() {
  if (offlineFinished_) i_.d.db["playerInfo"]["lastServerTime"] = i_.d.serverTime;
}

void TimeService::setClock(Value serverTime) {
  const bool wasAsleep = offlineFinished_ && serverTime >= safeAdd(i_.d.serverTime, kMinute);
  // Noted before the clock moves, so that the absence begins where the clock last stood and not at
  // an earlier save.
  if (wasAsleep) update();
  i_.d.serverTime = serverTime;
  if (wasAsleep) updateOfflineIncome();
}

void TimeService::timeMachine() {
  Field battles = i_.d.db["battles"];
  if (i_.d.serverTime < battles["nextTimeTravel"].GetNumber() || i_.goods.held(good::timeSand) < 3600) return;
  for (std::string_view battle : {"last1", "last2", "last3"}) {
    i_.goods.incMoney(battles[battle]["lostMoney"].GetNumber());
    i_.goods.incMaterial(battles[battle]["lostMaterial"].GetNumber());
  }
  // Counted from now and not from the old time, so days left out don't add up.
  battles["nextTimeTravel"] = i_.d.serverTime + kDay;
}
