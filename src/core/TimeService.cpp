#include "core/TimeService.h"

#include "core/Absence.h"
#include "core/Analytics.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

struct Production {
  std::string_view building;
  const Good& good;
  Value (*length)(FieldView db, Value offline, Value online);  // in the unit in which the building produces
  std::string_view event;
};

constexpr Production kProductions[] = {
    {"Bank", good::money, getMoneyOfflineMinutes, "Money"},
    {"Factory", good::material, getMaterialOfflineMinutes, "Material"},
    {"Palace", good::timeSand, getTimeSandOfflineSeconds, "Timesand"},
    {"EvolutionLab", good::civilizationRes, getCivResOfflineMinutes, "CivRes"},
};

constexpr Value kMinute = 60'000, kDay = 86'400'000;

}  // namespace

void TimeService::updateOfflineIncome() {
  Field db = i_.d.db;
  Value online = i_.d.serverTime, offline = db["playerInfo"]["lastServerTime"].GetNumber();
  if (offline <= 0 || offline > online) offline = online;
  // First of all: an error below must not make the next start pay again.
  offlineFinished_ = true;
  update();

  for (const Production& production : kProductions) {
    Value length = production.length(db, offline, online), sum = 0;
    for (Field building : db["buildings"]) {
      Value lv = building["lv"].GetNumber();
      if (lv < 1 || building["type"] != production.building) continue;
      FieldView level = db["Buildings"][production.building]["lv" + std::to_string(lv)];
      sum = safeAdd(sum, safeMultiply(level["auto"].GetNumber(), length));

      // A money print that has come to its end.
      Value harvestTime = building["harvestTime"].GetNumber();
      if (production.building != "Bank" || harvestTime == 0 || harvestTime > online) continue;
      sum = safeAdd(sum, building["harvestMoney"].GetNumber());
      building["printing"] = false;
      building["harvestTime"] = 0;
      i_.sync.setBuilding();
    }
    i_.goods.inc(production.good, "", sum);
    i_.analytics.event("OfflineResource", production.event, production.event, sum);
  }

  Value staminaRecMin = db["gameSettings"]["pvpControl"]["staminaRecMin"].GetNumber();
  i_.goods.incStamina((online - offline) / kMinute / std::max<Value>(1, staminaRecMin));
}

void TimeService::update() {
  if (offlineFinished_) i_.d.db["playerInfo"]["lastServerTime"] = i_.d.serverTime;
}

void TimeService::timeMachine() {
  Field battles = i_.d.db["battles"];
  if (i_.d.serverTime < battles["nextTimeTravel"].GetNumber() || i_.goods.held(good::timeSand) < 3600) return;
  for (std::string_view battle : {"last1", "last2", "last3"}) {
    i_.goods.incMoney(battles[battle]["lostMoney"].GetNumber());
    i_.goods.incMaterial(battles[battle]["lostMaterial"].GetNumber());
  }
  battles["nextTimeTravel"] = i_.d.serverTime + kDay;
}
