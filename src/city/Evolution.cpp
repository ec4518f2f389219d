/*
 * Decides which civilisations are open, what evolving one costs, and what it brings when it is
 * done. evolve() checks, spends and starts the timed work; checkCivilizations() has to be called
 * later to open and complete what is due, since nothing here finishes by itself. Both work on the
 * player's records in "civilizations", where unlocked, curStat and the fields of kEvolution hold
 * the state, and read fixed values from "Civilizations".
 */
#include "city/Evolution.h"

#include "core/Analytics.h"
#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "core/Sync.h"
#include "storage/Database.h"
#include "storage/LngManager.h"

namespace {

std::string keyOf(std::string_view index) { return "civilization" + std::string(index); }

// The numbers of those that have to be evolved before it.
std::vector<std::string> preceding(FieldView row) {
  std::vector<std::string> all;
  // The numbers are separated by '$': "3$5" gives "3" and "5", and an empty text gives none.
  std::istringstream numbers(row["preID"].str());
  for (std::string number; std::getline(numbers, number, '$');) all.push_back(number);
  return all;
}

bool isOpen(const DataEngine& i, FieldView row, Value labLv) {
  // With no predecessors the second condition holds at once, and the level of the laboratory alone
  // decides.
  return row["evolutionLabLv"] <= labLv &&
         std::ranges::all_of(preceding(row), [&](const std::string& number) {
           return i.goods.has({&good::civilization, number, 1});
         });
}

// Also without a time for its end: then it is over.
bool isEvolving(FieldView civilization) { return civilization[kEvolution.running].b(); }

// What an evolved civilisation adds to every unit of the army that is then there or comes later.
struct Bonus {
  int index;
  std::string_view stat;
  Value amount;
  // Names separated by spaces, searched as plain text.
  std::string_view types;
};

constexpr std::string_view kOnLand = "lightInfantry heavyInfantry cavalry longRange",
                           kNotInTheAir = "lightInfantry heavyInfantry cavalry longRange navy",
                           kAll = "lightInfantry heavyInfantry cavalry longRange airForce navy";
constexpr Bonus kBonuses[] = {
    {2, "atk", 5, "heavyInfantry"}, {6, "atk", 10, kOnLand},          {9, "morale", 10, kNotInTheAir},
    {12, "armor", 5, kNotInTheAir}, {13, "united", 10, kNotInTheAir}, {31, "atk", 100, kAll},
    {36, "miss", 20, kAll},         {37, "atk", 300, kAll},
};

// Finds at most one bonus for a number, so each number may stand only once in the table. Most
// numbers have none, and the army stays as it is.
void getEvolutionBonus(DataEngine& i, int index) {
  auto bonus = std::ranges::find(kBonuses, index, &Bonus::index);
  if (bonus == std::end(kBonuses)) return;
  for (std::string_view type : kUnitTypes) {
    Field unit = i.d.db["units"][type];
    // Looks for the name anywhere in the list, so no unit type may have a name that is part of
    // another's.
    if (!unit || bonus->types.find(type) == std::string_view::npos) continue;
    // Adds to the stored value for good: number 2 turns an attack of 20 into 25. Running it twice
    // for one civilisation would add twice.
    unit[bonus->stat] = std::max<Value>(0, safeAdd(unit[bonus->stat].GetNumber(), bonus->amount));
  }
  i.sync.setUnits();
}

}  // namespace

Cost evolutionCost(const DataEngine& i, std::string_view index) {
  FieldView row = i.d.db["Civilizations"][keyOf(index)];
  Cost cost{{good::civilizationRes, row["civilizationRes"]},
            {good::buildingLevel, kind::evolutionLab.name, row["evolutionLabLv"].GetNumber()}};
  // Predecessors are named only while it is locked; once open, they are no longer asked for.
  if (i.d.db["civilizations"][keyOf(index)]["unlocked"] == 0)
    for (const std::string& number : preceding(row)) cost.add({good::civilization, number, 1});
  return cost;
}

Refusal whyNotEvolve(const DataEngine& i, std::string_view index) {
  FieldView civilization = i.d.db["civilizations"][keyOf(index)];
  // Needs both the player's record and the table row; the checks below rely on them.
  if (!civilization || !i.d.db["Civilizations"][keyOf(index)]) return {Refusal::gone};
  // The order decides which reason the player sees: locked comes before evolved, evolved before
  // running, and goods are looked at last.
  if (civilization["unlocked"] == 0) return {Refusal::locked, i.goods.missing(evolutionCost(i, index))};
  if (civilization["curStat"] == 1) return {Refusal::lastLevel};
  if (isEvolving(civilization)) return {Refusal::upgrading};
  return i.goods.lacking(evolutionCost(i, index));
}

Refusal evolve(DataEngine& i, std::string_view index) {
  if (Refusal why = whyNotEvolve(i, index)) return why;
  i.goods.spend(evolutionCost(i, index), "evolve", [&] {
    // The duration is fixed at the start, so a later change of the buff doesn't alter work that is
    // already running.
    Value seconds =
        scaled(i.d.db["Civilizations"][keyOf(index)]["time"].GetNumber(), i.bm.getKingEvolveTimeBuff());
    kEvolution.start(i, i.d.db["civilizations"][keyOf(index)], seconds);
  });
  i.deeds.did(deed::evolve, 1, index);
  i.analytics.event("CivEvole" + std::string(index), "", "", 1);
  return {};
}

// Goes through the numbers upwards and opens before it completes. A civilisation with a higher
// number than its predecessor is looked at after it in the same call, one with a lower number not
// until the next.
void checkCivilizations(DataEngine& i, Value labLv) {
  for (int index = 1; index <= kCivilizations; ++index) {
    std::string key = keyOf(std::to_string(index));
    Field civilization = i.d.db["civilizations"][key];
    FieldView row = i.d.db["Civilizations"][key];
    if (!civilization || !row) continue;
    if (civilization["unlocked"] == 0 && isOpen(i, row, labLv)) {
      // Nothing here locks it again, even if labLv is lower at a later call.
      civilization["unlocked"] = 1;
      i.sync.setCivilizations();
    }
    if (!isEvolving(civilization) || kEvolution.left(i, civilization) > 0) continue;
    // The running mark has to go, or the next call would complete it again and add bonus and
    // experience a second time.
    kEvolution.stop(i, civilization);
    civilization["curStat"] = 1;
    getEvolutionBonus(i, index);
    std::string name = i.lng.getText("civilizationName" + std::to_string(index));
    i.shell.toast(i.lng.getText("Finished", {name}), "gold");
    i.goods.incExp(row["expGained"].GetNumber());
  }
}

std::string getUpgradingCivilizationID(const DataEngine& i) {
  for (int index = 1; index <= kCivilizations; ++index)
    if (std::string number = std::to_string(index);
        kEvolution.isRunning(i.d.db["civilizations"][keyOf(number)]))
      return number;
  return "";
}

std::string getNextCivilizationID(const DataEngine& i) {
  if (std::string number = getUpgradingCivilizationID(i); !number.empty()) return number;
  // Two rounds, open ones first: if 4 is locked and 7 is open, neither evolved, the answer is "7".
  // Only when no open one is left does the second round take the lowest locked one.
  for (bool isOpen : {true, false})
    for (int index = 1; index <= kCivilizations; ++index) {
      std::string number = std::to_string(index);
      FieldView civilization = i.d.db["civilizations"][keyOf(number)];
      if (civilization && civilization["curStat"] == 0 && (civilization["unlocked"] != 0) == isOpen)
        return number;
    }
  // Reached when none is left to evolve, so that callers still have a number to show.
  return "1";
}
