/*
 * Changes a brotherhood's record when units are trained, the barrack rises, a scroll is used or
 * units are lent. Training, upgrade and scroll make all their checks before the first write, then
 * take the cost, change the record and fill `told` with the numbers. openBroBarrack and
 * lendBroUnits refuse nothing, so their callers have to check first. The current population is
 * derived from the units owned and their phases, and is counted anew after a change to either.
 */
#include "core/BroArmy.h"

#include "core/BroRecord.h"
#include "core/ByLevel.h"
#include "core/Path.h"
#include "core/ScrollKind.h"
#include "core/ScrollPower.h"
#include "core/ScrollPrices.h"
#include "core/UnitPrices.h"

namespace {

constexpr int kLongestHistory = 20;

// The room that one unit takes depends on the phase its type has reached in this brotherhood.
Value populationOf(FieldView brotherhood, FieldView tables, std::string_view type) {
  return unitPopulation(tables, type, brotherhood["units"][type]["unitPhase"].GetNumber());
}

// Counts from scratch instead of adding a difference, so it must run after "own" and "unitPhase"
// have their new values. 10 units that take 2 each and 5 that take 3 make 35.
void updateCurrentPopulation(Field brotherhood, FieldView tables) {
  Value population = 0;
  for (std::string_view type : kUnitTypes) {
    Value own = brotherhood["units"][type]["own"].GetNumber();
    population = safeAdd(population, safeMultiply(own, populationOf(brotherhood, tables, type)));
  }
  numberAt(brotherhood, "barrack.currentPopulation").SetNumber(population);
}

// broTrain writes its amounts under this key and broTrainOrder reads them back, so both must go on
// using it.
std::string amountKey(std::string_view type) { return std::string(type) + "Amount"; }

Value powerOf(FieldView brotherhood, std::string_view scroll) {
  return brotherhood[scrollKindOf(scroll).section][scroll]["power"].GetNumber();
}

}  // namespace

Value broPopulationLeft(FieldView brotherhood) {
  FieldView barrack = brotherhood["barrack"];
  return barrack["maxPopulation"].GetNumber() - barrack["currentPopulation"].GetNumber();
}

// --- Training

PerUnit<Value> broTrainOrder(FieldView told) {
  PerUnit<Value> order{};
  for (std::string_view type : kUnitTypes) order[type] = told[amountKey(type)].GetNumber();
  return order;
}

// Works out the costs of the whole order before it touches the record, so a refused order leaves
// it as it was.
BroChange broTrain(Field brotherhood, FieldView tables, PerUnit<Value> order) {
  FieldView units = brotherhood["units"];
  BSONObject told;
  Value count = 0;
  for (std::string_view type : kUnitTypes) {
    // A type that isn't unlocked may stand in the order with 0; a negative amount is refused for
    // any type.
    if (order[type] < 0 || (order[type] > 0 && units[type]["unitPhase"] < 1)) return {{Refusal::locked}};
    count = safeAdd(count, order[type]);
    told[amountKey(type)] = order[type];
  }
  if (count == 0) return {{Refusal::missing}};

  // Multiplies what one unit needs by the amount ordered, notes it for each type and returns the
  // total. 10 units at a price of 50 put 500 under the type's "ResourceCost" and add 500 to
  // "totalResourceCost".
  auto sum = [&](const std::string& what, auto ofOne) {
    Value total = 0;
    for (std::string_view type : kUnitTypes) {
      Value cost = safeMultiply(ofOne(type), order[type]);
      told[std::string(type) + what + "Cost"] = cost;
      total = safeAdd(total, cost);
    }
    told["total" + what + "Cost"] = total;
    return total;
  };
  Value money = sum("Resource", [&](auto type) { return units[type]["price"].GetNumber(); }),
        timeSand = sum("TimeSand", [&](auto type) { return units[type]["trainTime"].GetNumber(); }),
        room = sum("Population", [&](auto type) { return populationOf(brotherhood, tables, type); });
  const Cost cost{{good::broMoney, money}, {good::broTimeSand, timeSand}};
  if (Refusal why = lackingIn(brotherhood, cost)) return {why};
  if (room > broPopulationLeft(brotherhood)) return {{Refusal::missing}};
  // Only reached when the cost and the room have both been found sufficient, so all three are
  // simply true.
  for (const char* check : {"resourceCheck", "timeSandCheck", "populationCheck"}) told[check] = true;

  takeFrom(brotherhood, cost);
  for (std::string_view type : kUnitTypes)
    if (order[type] > 0) brotherhood["units"][type]["own"].IncNumber(order[type]);
  updateCurrentPopulation(brotherhood, tables);
  return {.told = std::move(told)};
}

// --- The barrack

FieldView nextBroBarrack(FieldView brotherhood, FieldView barracks) {
  // At level 3 this looks for the row of level 4; when there is none, upgradeBroBarrack refuses
  // with lastLevel.
  return byLevel(barracks, "lv", brotherhood["barrackLv"].GetNumber() + 1);
}

Cost broBarrackCost(FieldView level) {
  return {{good::broMaterial, level["buildMaterial"]},
          {good::broTimeSand, level["buildTime"]},
          {good::broLevel, level["unlockBrotherhoodLv"]}};
}

BroChange upgradeBroBarrack(Field brotherhood, FieldView tables, FieldView barracks) {
  FieldView level = nextBroBarrack(brotherhood, barracks);
  if (!level) return {{Refusal::lastLevel}};
  // openBroBarrack would go on without a unit, but the request has to name its type, so this is
  // refused before anything is paid.
  const Unit* unit = findUnit(level["unlockUnit"].str());
  if (!unit) return {{Refusal::gone}};
  const Cost cost = broBarrackCost(level);
  if (Refusal why = lackingIn(brotherhood, cost)) return {why};
  takeFrom(brotherhood, cost);
  openBroBarrack(brotherhood, tables, level);

  // Built after openBroBarrack, so the level, the population and the unit's values are the new
  // ones.
  BSONObject told{{"material", level["buildMaterial"]},
                  {"timeSand", level["buildTime"]},
                  {"newLv", brotherhood["barrackLv"]},
                  {"maxPopulation", brotherhood["barrack"]["maxPopulation"]},
                  {"currentPopulation", brotherhood["barrack"]["currentPopulation"]},
                  {"unitType", unit->type}};
  for (const char* what : {"unitPhase", "atk", "health", "price", "trainTime"})
    told[what] = brotherhood["units"][unit->type][what];
  return {.told = std::move(told)};
}

void openBroBarrack(Field brotherhood, FieldView tables, FieldView level) {
  // The level is kept in two places, which have to rise together.
  numberAt(brotherhood, "barrackLv").IncNumber(1);
  numberAt(brotherhood, "barrack.currentLv").IncNumber(1);
  numberAt(brotherhood, "barrack.maxPopulation").SetNumber(level["maxPopulation"].GetNumber());
  if (const Unit* unit = findUnit(level["unlockUnit"].str())) {
    brotherhood.AddField("units", DataTree::obj());
    brotherhood["units"].AddField(unit->type, DataTree::obj());
    Field type = brotherhood["units"][unit->type];
    // The new phase replaces the old one, and the units already owned count as units of that phase
    // from here on.
    type["unitPhase"] = unit->phase;
    type.AddField("star", 1);
    // Added to what the type has, not put in its place, so earlier gains stay: 120 and the new
    // unit's 80 make 200.
    for (const char* what : {"atk", "health"})
      type[what] = safeAdd(type[what].GetNumber(), tables["Units"][unit->name][what].GetNumber());
  }
  updateUnitPrice(brotherhood);
  updateUnitTrainTime(brotherhood);
  // Last, because the new phase may change the room that each owned unit takes.
  updateCurrentPopulation(brotherhood, tables);
}

// --- Scrolls

Cost broScrollCost(FieldView brotherhood, FieldView tables, const std::string& scroll) {
  return activationCost(tables, scroll, powerOf(brotherhood, scroll), kBrotherhoodPays);
}

// The order of the checks decides which reason is given when several apply: no unit for the
// scroll, full power, too little to pay with, and last a unit that isn't unlocked yet. An empty
// Refusal means that it can be used.
Refusal whyNotUseBroScroll(FieldView brotherhood, FieldView tables, const std::string& scroll) {
  const Unit* unit = findUnit(tables[scrollKindOf(scroll).table][scroll]["unlockUnit"].str());
  if (!unit) return {.reason = Refusal::gone, .key = "ScrollFailedDemand"};
  if (getScrollPowerInc(powerOf(brotherhood, scroll)) == 0)
    return {.reason = Refusal::lastLevel, .key = "MaxedLv"};
  if (Refusal why = lackingIn(brotherhood, broScrollCost(brotherhood, tables, scroll))) {
    why.key = "ScrollFailedDemand";
    return why;
  }
  if (brotherhood["units"][unit->type]["unitPhase"] < unit->phase)
    return {.reason = Refusal::locked, .key = "ScrollFailedUnit", .value = std::string(unit->name)};
  return {};
}

BroChange useBroScroll(Field brotherhood, FieldView tables, const std::string& scroll) {
  if (Refusal why = whyNotUseBroScroll(brotherhood, tables, scroll)) return {why};
  const ScrollKind& kind = scrollKindOf(scroll);
  FieldView row = tables[kind.table][scroll];
  // Can't be null here, as whyNotUseBroScroll has already refused a scroll without a unit.
  const Unit& unit = *findUnit(row["unlockUnit"].str());
  // The power from before the use. Quality, copies and items all follow from it, even though the
  // record gets the higher one further down.
  const Value power = powerOf(brotherhood, scroll), more = getScrollPowerInc(power);
  const int quality = scrollPowerToQuality(power), times = kBrotherhoodPays.times;

  BSONObject told{{"type", isCompound(scroll) ? "compoundScroll" : "scroll"}};
  told[isCompound(scroll) ? "compoundScrollIndex" : "scrollIndex"] = scroll;
  if (isCompound(scroll))
    for (const char* part : {"com1", "com2"}) told[std::string(part) + "ID"] = scrollNamed(tables, row[part]);
  told["scrollNeed"] = qualityOf(power).copies * times;
  told["powerInc"] = more;
  told["unitType"] = unit.type;
  // What the scroll gives is its row's value times the quality: 5 at a quality of 3 is 15.
  for (std::string_view attribute : kScrollAttributes)
    told[attribute] = safeMultiply(row[attribute].GetNumber(), quality);

  // broScrollCost reads the scroll's power from the record, so it must run before the new power is
  // written, or the price would be that of the next step.
  const Cost cost = broScrollCost(brotherhood, tables, scroll);
  takeFrom(brotherhood, cost);
  numberAt(brotherhood, std::string(kind.section) + ".#.power", scroll).SetNumber(power + more);
  Field type = brotherhood["units"][unit.type];
  strengthen(type, row, quality);
  // The type keeps a sum of its own, which grows by the same step as the scroll's power.
  numberAt(type, "power").IncNumber(more);
  // With :: this is the global function for a unit's power, not the helper above for a scroll's.
  // It needs the record with the new power already in it.
  const int star = getUnitStarByPercent(::powerOf(unit.name, tables, brotherhood).part());
  // A type that has moved on to a later phase keeps its star, though the request still tells the
  // one for the scroll's unit.
  if (type["unitPhase"] == unit.phase) type["star"] = star;

  told["star"] = star;
  for (const Lot& lot : cost.lots()) {
    if (lot.good == &good::broTimeSand) told["timeSand"] = lot.amount;
    if (lot.good == &good::broMoney) told["money"] = lot.amount;
  }
  for (const char* number : {"1", "2"}) {
    const std::string part = std::string("itemPart") + number;
    told[part + "ID"] = itemNamed(tables, row[std::string("part") + number]);
    // The items needed for one use at the old power, times the uses that a brotherhood pays for at
    // once.
    told[part + "Nr"] = qualityOf(power).items * times;
  }
  return {.told = std::move(told)};
}

// --- Loans

Refusal whyNotLend(FieldView brotherhood, FieldView player, FieldView tables, const BroLoan& loan) {
  if (player["units"]["broArmy"]["own"] > 0) return {.reason = Refusal::locked, .key = "BorrowNeedEmpty"};
  // A unit that takes no room would fit in any number, so less than 1 is refused. 30 units of 4
  // need 120 and don't go into a room of 100.
  Value one = populationOf(brotherhood, tables, loan.type);
  if (loan.amount < 1 || one < 1 || safeMultiply(loan.amount, one) > borrowRoom(player, tables))
    return {.reason = Refusal::locked, .key = "BroNotAllowed"};
  if (brotherhood["units"][loan.type]["own"] < loan.amount)
    return {.reason = Refusal::missing, .key = "BroUnitsGone"};
  return {};
}

// Takes the amount off without a check of its own, so whyNotLend has to have agreed on the same
// record, or "own" could fall below zero.
BSONObject lendBroUnits(Field brotherhood, FieldView tables, const BroLoan& loan, std::string_view username,
                        Value time) {
  Field type = brotherhood["units"][loan.type];
  type["own"].IncNumber(-loan.amount);
  // Units on loan no longer take room in the brotherhood's barrack, which can train others in
  // their place.
  updateCurrentPopulation(brotherhood, tables);
  brotherhood.AddField("borrowHistory", DataTree::arr());
  Field history = brotherhood["borrowHistory"];
  history.Add(
      BSONObject{{"username", username}, {"unitType", loan.type}, {"amount", loan.amount}, {"ts", time}});
  while (history.Count() > kLongestHistory) history.RemoveAt(0);

  // A copy of the whole type, with its values as they are now; only "own" is replaced, as it would
  // otherwise be what the brotherhood has left.
  BSONObject lent = type;
  lent["unitType"] = loan.type;
  lent["own"] = loan.amount;
  return lent;
}
