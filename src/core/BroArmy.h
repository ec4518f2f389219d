// The army of a brotherhood. Its president trains it, raises its barrack and strengthens it with scrolls; its members
// borrow from it.
//
// Each change is one function on its record. The server runs it on the record itself. The game runs it on a copy,
// because its requests tell what comes of it; its own record changes with the answer.
//
//   BSONObject copy = i.d.db["brotherhood"];
//   BroChange change = broTrain(copy, i.d.db, order);
//
// `tables` has what is the same for everybody, as a player's tree does: "Units", "Scrolls", "items", "gameSettings".
#pragma once

#include "core/Cost.h"
#include "core/Refusal.h"
#include "core/Units.h"

struct BroChange {
  Refusal why = {};      // nothing has changed
  BSONObject told = {};  // in the request
};

Value broPopulationLeft(FieldView brotherhood);

// --- Training
BroChange broTrain(Field brotherhood, FieldView tables, PerUnit<Value> order);
PerUnit<Value> broTrainOrder(FieldView told);  // of such a request

// --- The barrack. `barracks` is the table of its levels.
FieldView nextBroBarrack(FieldView brotherhood, FieldView barracks);  // nothing: it has the last level
Cost broBarrackCost(FieldView level);
BroChange upgradeBroBarrack(Field brotherhood, FieldView tables, FieldView barracks);
void openBroBarrack(Field brotherhood, FieldView tables, FieldView level);  // without a price

// --- Scrolls. The one for a unit's attack strengthens whichever unit of the type there is by then.
Cost broScrollCost(FieldView brotherhood, FieldView tables, const std::string& scroll);
Refusal whyNotUseBroScroll(FieldView brotherhood, FieldView tables, const std::string& scroll);
BroChange useBroScroll(Field brotherhood, FieldView tables, const std::string& scroll);

// --- Loans: of one type at a time, to who has no borrowed units left.
struct BroLoan {
  std::string type;
  Value amount = 0;
};
Refusal whyNotLend(FieldView brotherhood, FieldView player, FieldView tables, const BroLoan& loan);
// Gives what the player has in "broArmy" from then on: as strong as on this day.
BSONObject lendBroUnits(Field brotherhood, FieldView tables, const BroLoan& loan, std::string_view username,
                        Value time);
