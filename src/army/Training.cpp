/*
 * Prices, checks and carries out training for whichever army a TrainedArmy describes. costOf reads
 * the price of one unit, trainCost multiplies and reduces it for a whole order, and whyNotTrain
 * tests the order against that same cost. trainAtOnce then pays and adds the units in one go.
 * Panels use the same functions to show prices, so what is shown and what is paid come from one
 * calculation.
 */
#include "army/Training.h"

#include "core/Analytics.h"
#include "core/BuffManager.h"
#include "core/Deeds.h"
#include "core/Goods.h"
#include "core/Path.h"
#include "core/Sync.h"
#include "storage/Database.h"

namespace {

// On the real-time map the player can have an army that stays there.
void countMapArmy(DataEngine& i, std::string_view) {
  // The population is counted anew from all units there, not adjusted by a difference, so it can't
  // drift from them.
  Field army = i.d.db["playerInfo"]["rts"];
  army["currentPopulation"] = i.units.populationOf(army["units"]);
}
Value mapRoom(const DataEngine& i, std::string_view) {
  FieldView army = i.d.db["playerInfo"]["rts"];
  return army["maxPopulation"].GetNumber() - army["currentPopulation"].GetNumber();
}
// countMapArmy is tied to this stock because mapRoom subtracts the stored currentPopulation: if it
// weren't updated, the free room would be wrong.
constexpr Good kMapUnit{.name = "mapUnit",
                        .path = "playerInfo.rts.units.#.own",
                        .ids = kUnitTypes,
                        .text = "#",
                        .changed = countMapArmy};
constexpr Good kMapRoom{.name = "mapRoom",
                        .text = "Population",
                        .picture = "iconHouse",
                        .price = Good::Price::room,
                        .amount = mapRoom};

struct UnitCost {
  Value money = 0, timeSand = 0, room = 0;
};

UnitCost costOf(const DataEngine& i, const TrainedArmy& army, std::string_view type) {
  FieldView record = fieldAt(FieldView(i.d.db), army.record, type);
  // The room depends on the unit's present phase, so the same type can need another amount after
  // an upgrade.
  return {record["price"].GetNumber(), record["trainTime"].GetNumber(),
          i.units.getUnitPopulationByTypePhase(type, record["unitPhase"].GetNumber())};
}

// Money is lot 0 and time sand lot 1, which trainAtOnce counts on for its analytics. Room is added
// only where the army needs it; without that lot, an order is never refused for want of room.
Cost lotsOf(const TrainedArmy& army, const UnitCost& cost) {
  Cost lots{{*army.money, cost.money}, {*army.timeSand, cost.timeSand}};
  if (army.needsRoom) lots.add({*army.room, cost.room});
  return lots;
}

void tellCityArmy(DataEngine& i, Value count) {
  i.deeds.did(deed::trainUnits, count);
  i.sync.beatSoon();
}

}  // namespace

// Training for the city counts as a deed and is synced soon, and its panel closes with a toast.
// The map army below leaves those fields at their defaults, so its panel stays open.
constinit const TrainedArmy kCityArmy{.record = "units.#",
                                      .unit = &good::unit,
                                      .money = &good::money,
                                      .timeSand = &good::timeSand,
                                      .room = &good::population,
                                      .trained = tellCityArmy,
                                      .event = "TrainCost",
                                      .success = "TrainSuccess",
                                      .endsPanel = true};
constinit const TrainedArmy kMapArmy{.record = "units.#",
                                     .unit = &kMapUnit,
                                     .money = &good::money,
                                     .timeSand = &good::timeSand,
                                     .room = &kMapRoom,
                                     .event = "RTSTrainCost"};

Cost trainPrice(const DataEngine& i, const TrainedArmy& army, std::string_view type) {
  return lotsOf(army, costOf(i, army, type));
}

TrainCost trainCost(const DataEngine& i, const TrainedArmy& army, TrainOrder order) {
  float moneyFactor = army.isReduced ? i.bm.getKingTrainMoneyBuff() : 1;
  UnitCost all;
  for (std::string_view type : kUnitTypes) {
    UnitCost one = costOf(i, army, type);
    // The king's reduction applies to money only, type by type: five units at 200 make 1000, and a
    // factor of 0.9 leaves about 900. Time sand and room are summed in full.
    all.money = safeAdd(all.money, scaled(safeMultiply(one.money, order[type]), moneyFactor));
    all.timeSand = safeAdd(all.timeSand, safeMultiply(one.timeSand, order[type]));
    all.room = safeAdd(all.room, safeMultiply(one.room, order[type]));
  }
  // Without a valid reduction of time sand, before stays empty, even when the money was reduced.
  if (!army.isReduced || !i.bm.isTSTrainBuffValid()) return {lotsOf(army, all)};
  // This must be taken before the next line replaces the sum with the reduced one.
  Cost before{{*army.timeSand, all.timeSand}};
  all.timeSand = i.bm.getTSTrainFinal(all.timeSand);
  return {lotsOf(army, all), before};
}

Refusal whyNotTrain(const DataEngine& i, const TrainedArmy& army, TrainOrder order) {
  if (army.whyNot)
    if (Refusal why = army.whyNot(i)) return why;
  Value count = 0;
  for (std::string_view type : kUnitTypes) {
    bool isThere = fieldAt(FieldView(i.d.db), army.record, type)["unitPhase"] > 0;
    // A locked type is no obstacle while none of it is ordered. Negative counts are refused, since
    // they would lower the price and take units away.
    if (order[type] < 0 || (order[type] > 0 && !isThere)) return {Refusal::locked};
    count = safeAdd(count, order[type]);
  }
  // An order of nothing is refused too, or it would pass as free.
  if (count == 0) return {Refusal::missing};
  return i.goods.lacking(trainCost(i, army, order).cost);
}

// Nothing is awaited here. It is a routine only because other armies may have to wait for a server
// in the same place.
RoutineOf<bool> trainAtOnce(DataEngine& i, const TrainedArmy& army, TrainOrder order) {
  // The order is checked again because the stock may have changed since the button was last
  // updated.
  if (whyNotTrain(i, army, order)) co_return false;
  Cost cost = trainCost(i, army, order).cost;
  Value count = 0;
  // The units are added within the payment; if spend returns false, the routine ends before any
  // event or deed is counted.
  bool isPaid = i.goods.spend(cost, "train", [&] {
    for (std::string_view type : kUnitTypes) {
      if (order[type] > 0) i.goods.inc(*army.unit, type, order[type]);
      count += order[type];
    }
  });
  if (!isPaid) co_return false;
  i.analytics.event(army.event, "Train", "Money", cost.lots()[0].amount);
  i.analytics.event(army.event, "Train", "TimeSand", cost.lots()[1].amount);
  if (army.trained) army.trained(i, count);
  co_return true;
}
