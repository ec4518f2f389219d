// A brotherhood prints money too, with a tenth of what it has.
#pragma once

#include "core/DataEngine.h"

bool printMoney(DataEngine& i);    // false: it prints already, or has less than its reserve
bool checkHarvest(DataEngine& i);  // takes in what is printed; false: there is nothing yet
