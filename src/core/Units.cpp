/*
 * Answers what a unit is called, how much room it takes and what an army is worth, from kUnits and
 * the data tree. The free functions take any player and any tables; the class uses db_ for both,
 * where "Units" and "Buildings" are tables and "units" the player's own records. Most answers
 * start from a type's "unitPhase", which findUnit() turns into a unit and its name into a row of
 * the table.
 */
#include "core/Units.h"

#include "core/BuildingKind.h"
#include "core/ByLevel.h"
#include "core/ScrollPower.h"
#include "engine/Log.h"

const Unit* findUnit(std::string_view type, Value phase) {
  auto unit = std::ranges::find_if(kUnits, [&](const Unit& u) { return u.type == type && u.phase == phase; });
  return unit == kUnits.end() ? nullptr : &*unit;
}

const Unit* findUnit(std::string_view name) {
  std::string plain(name);
  std::erase(plain, ' ');
  auto unit = std::ranges::find(kUnits, plain, &Unit::name);
  return unit == kUnits.end() ? nullptr : &*unit;
}

Value unitPopulation(FieldView tables, std::string_view type, Value phase) {
  const Unit* unit = findUnit(type, phase);
  return unit ? tables["Units"][unit->name]["population"].GetNumber() : 0;
}

Value unlockLevel(FieldView barracks, std::string_view type) {
  const Unit* first = findUnit(type, 1);
  // Levels are tried from 1 upwards until the table has no more, so the lowest that fits is
  // returned.
  for (Value lv = 1; FieldView level = byLevel(barracks, "lv", lv); ++lv)
    if (first && level["unlockUnit"] == first->name) return lv;
  return 0;
}

Value borrowedPopulation(FieldView player, FieldView tables) {
  FieldView lent = player["units"]["broArmy"];
  // An unknown type or phase makes this 0, and with it the whole result.
  Value one = unitPopulation(tables, lent["unitType"].str(), lent["unitPhase"].GetNumber());
  return safeMultiply(lent["own"].GetNumber(), one);
}

Value borrowRoom(FieldView player, FieldView tables) {
  Value percent = tables["gameSettings"]["broControl"]["borrowRatio"].GetNumber();
  Value most = scaled(player["playerInfo"]["maxPopulation"].GetNumber(), static_cast<float>(percent) / 100);
  // With a "maxPopulation" of 2000 and a "borrowRatio" of 25, 500 may be borrowed; if 620 are
  // lent, the result is -120.
  return most - borrowedPopulation(player, tables);
}

std::string_view Units::getUnitNameByTypePhase(std::string_view type, Value phase) const {
  if (const Unit* unit = findUnit(type, phase)) return unit->name;
  // Holds for any phase that isn't in kUnits, 0 included.
  return type == "heavyInfantry" ? "Swordsman" : "";
}

std::string_view Units::getCurrentUnitNameByType(std::string_view type) const {
  return getUnitNameByTypePhase(type, db_["units"][type]["unitPhase"].GetNumber());
}

Value Units::getUnlockLevel(std::string_view type) const {
  return unlockLevel(db_["Buildings"][kind::barrack.name], type);
}

bool Units::isUnitUnlocked(std::string_view name) const {
  const Unit* unit = findUnit(name);
  // Phases are compared within the unit's own type: at phase 3 the units of phases 1 to 3 are
  // unlocked.
  return unit && db_["units"][unit->type]["unitPhase"] >= unit->phase;
}

Value Units::getUnitPopulationByTypePhase(std::string_view type, Value phase) const {
  if (std::ranges::find(kUnitTypes, type) == kUnitTypes.end()) {
    log_.fail("unknown unitType getUnitPopulationByTypePhase");
    return 0;
  }
  // A locked type is a normal case and takes no room, so it isn't logged as the unknown phases
  // below are.
  if (phase == 0) return 0;
  if (const Unit* unit = findUnit(type, phase)) return db_["Units"][unit->name]["population"].GetNumber();
  log_.fail("unknown unitPhase");
  return 0;
}

Value Units::getCurrentUnitPopulationByType(std::string_view type) const {
  return getUnitPopulationByTypePhase(type, db_["units"][type]["unitPhase"].GetNumber());
}

// The army gives only the numbers; the room for one unit follows the player's present phase of
// that type. Borrowed units in "broArmy" are left out, since only the six types are counted.
Value Units::populationOf(FieldView army) const {
  Value population = 0;
  for (std::string_view type : kUnitTypes)
    population = safeAdd(population,
                         safeMultiply(army[type]["own"].GetNumber(), getCurrentUnitPopulationByType(type)));
  return population;
}

Value Units::updateCurrentPopulation() {
  Value population = populationOf(db_["units"]);
  db_["playerInfo"]["currentPopulation"] = population;
  return population;
}

void Units::updatePower() {
  for (std::string_view type : kUnitTypes) {
    Field unit = db_["units"][type];
    if (!unit) continue;
    auto set = [&](std::string_view name, Value number) {
      // A field that isn't there yet is written even when the number is 0.
      if (!unit[name] || unit[name] != number) unit[name] = number;
    };
    UnitPower power = powerOf(getCurrentUnitNameByType(type), db_, db_);
    set("currentPowerMax", power.max);
    set("currentPower", power.power);
    set("currentPowerPercent", roundEven(power.part() * 100));
    // Without a highest power there is no share to judge by, and the stars stay as they were.
    if (power.max > 0) set("star", getUnitStarByPercent(power.part()));
  }
}

const Unit* Units::getLargestUnit(FieldView army) const {
  const Unit* largest = nullptr;
  // Below 0, so that a unit whose room is 0 can still be chosen.
  Value most = -1;
  for (FieldView record : army) {
    const Unit* unit = findUnit(record["unitType"].str(), record["unitPhase"].GetNumber());
    if (!unit) continue;
    Value population = getUnitPopulationByTypePhase(unit->type, unit->phase);
    // Compares the room of a single unit, not of all that are owned. Of equals the first one
    // stays.
    if (population <= most) continue;
    largest = unit;
    most = population;
  }
  return largest;
}

Value Units::calcMilitaryPower() const {
  Value singleSquadPopulation = 0, worth = 0;
  for (std::string_view type : kUnitTypes) {
    // One squad is one unit of each type, in the player's present phases.
    singleSquadPopulation += getCurrentUnitPopulationByType(type);
    worth = safeAdd(worth, db_["units"][type]["price"].GetNumber());
  }
  auto room = static_cast<float>(db_["playerInfo"]["maxPopulation"].GetNumber());
  // With room for 98 and squads of 8, 12.25 is rounded to 12 squads; at a worth of 300 each that
  // makes 3600.
  return safeMultiply(roundEven(safeDivide(room, static_cast<float>(singleSquadPopulation))), worth);
}
