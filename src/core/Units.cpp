#include "core/Units.h"

#include "core/BuildingKind.h"
#include "core/ScrollPower.h"
#include "engine/Log.h"

const Unit* findUnit(std::string_view type, Value phase) {
  auto unit = std::ranges::find_if(kUnits, [&](const Unit& u) { return u.type == type && u.phase == phase; });
  return unit == kUnits.end() ? nullptr : &*unit;
}

std::string_view Units::getUnitNameByTypePhase(std::string_view type, Value phase) const {
  if (const Unit* unit = findUnit(type, phase)) return unit->name;
  return type == "heavyInfantry" ? "Swordsman" : "";
}

std::string_view Units::getCurrentUnitNameByType(std::string_view type) const {
  return getUnitNameByTypePhase(type, db_["units"][type]["unitPhase"].GetNumber());
}

Value Units::getUnlockLevel(std::string_view type) const {
  std::string_view first = getUnitNameByTypePhase(type, 1);
  for (Value lv = 1; FieldView level = kind::barrack.level(db_, lv); ++lv)
    if (level["unlockUnit"] == first) return lv;
  return 0;
}

Value Units::getUnitPopulationByTypePhase(std::string_view type, Value phase) const {
  if (std::ranges::find(kUnitTypes, type) == kUnitTypes.end()) {
    log_.fail("unknown unitType getUnitPopulationByTypePhase");
    return 0;
  }
  if (phase == 0) return 0;
  if (const Unit* unit = findUnit(type, phase)) return db_["Units"][unit->name]["population"].GetNumber();
  log_.fail("unknown unitPhase");
  return 0;
}

Value Units::getCurrentUnitPopulationByType(std::string_view type) const {
  return getUnitPopulationByTypePhase(type, db_["units"][type]["unitPhase"].GetNumber());
}

bool Units::isUnitUnlocked(std::string_view name) const {
  FieldView unit = db_["Units"][name];
  return unit && db_["units"][unit["unitType"].str()]["unitPhase"] >= unit["unitPhase"].GetNumber();
}

Value Units::updateCurrentPopulation() {
  Value population = 0;
  for (std::string_view type : kUnitTypes) {
    Value own = db_["units"][type]["own"].GetNumber();
    population = safeAdd(population, safeMultiply(own, getCurrentUnitPopulationByType(type)));
  }
  db_["playerInfo"]["currentPopulation"] = population;
  return population;
}

void Units::updatePower() {
  for (std::string_view type : kUnitTypes) {
    Field unit = db_["units"][type];
    if (!unit) continue;
    auto set = [&](std::string_view name, Value number) {
      if (!unit[name] || unit[name] != number) unit[name] = number;
    };
    UnitPower power = powerOf(getCurrentUnitNameByType(type), db_, db_);
    set("currentPowerMax", power.max);
    set("currentPower", power.power);
    set("currentPowerPercent", roundEven(power.part() * 100));
    if (power.max > 0) set("star", getUnitStarByPercent(power.part()));
  }
}

Value Units::calcMilitaryPower() const {
  Value singleSquadPopulation = 0, worth = 0;
  for (std::string_view type : kUnitTypes) {
    singleSquadPopulation += getCurrentUnitPopulationByType(type);
    worth = safeAdd(worth, db_["units"][type]["price"].GetNumber());
  }
  auto room = static_cast<float>(db_["playerInfo"]["maxPopulation"].GetNumber());
  return safeMultiply(roundEven(safeDivide(room, static_cast<float>(singleSquadPopulation))), worth);
}
