// Training takes no time: an order is paid, and the units are there.
//
// There is a row for each army that can be trained. The player's own stand here; who has another one makes a row
// in his folder, and shows it with `CtlTrainUI`.
#pragma once

#include "core/Cost.h"
#include "core/Refusal.h"
#include "core/Units.h"
#include "engine/Routine.h"

using TrainOrder = PerUnit<Value>;  // how many of each type
struct TrainedArmy;

// Checks the order again, takes its price and adds the units. False: it was refused, and nothing has changed.
RoutineOf<bool> trainAtOnce(DataEngine& i, const TrainedArmy& army, TrainOrder order);

struct TrainedArmy {
  std::string_view record;       // of a type: which unit it has now, and what one of them costs
  const Good* unit;              // where the trained units lie
  const Good *money, *timeSand;  // who pays
  const Good* room;              // over which the sliders go
  std::string_view barracks = "Buildings.Barrack";   // the table whose levels open the types
  bool needsRoom = true;                             // false: more can be typed than there is room for
  bool isReduced = true;                             // the player's king and council make it cheaper
  Refusal (*whyNot)(const DataEngine& i) = nullptr;  // who may train; none: everybody

  // An army that lies with the server waits for its answer here.
  RoutineOf<bool> (*train)(DataEngine& i, const TrainedArmy& army, TrainOrder order) = trainAtOnce;
  void (*trained)(DataEngine& i, Value count) = nullptr;  // what follows
  std::string_view event = {};
  std::string_view success = {};  // the text that tells of it
  bool endsPanel = false;         // by then, the player has what he came for
};
extern const TrainedArmy kCityArmy, kMapArmy;

Cost trainPrice(const DataEngine& i, const TrainedArmy& army, std::string_view type);  // of one, unreduced

struct TrainCost {
  Cost cost;
  Cost before = {};  // what the council or the king has made cheaper
};
TrainCost trainCost(const DataEngine& i, const TrainedArmy& army, TrainOrder order);
Refusal whyNotTrain(const DataEngine& i, const TrainedArmy& army, TrainOrder order);
