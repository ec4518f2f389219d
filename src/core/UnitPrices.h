// What one unit costs follows from what it is worth in a battle.
#pragma once

#include "core/Units.h"

Value calculatePrice(Value atk, Value health);  // in money
Value calcTrainTime(Value price);               // in time sand

// Price all types anew, in any tree that has "units".
void updateUnitPrice(Field tree);
void updateUnitTrainTime(Field tree);
