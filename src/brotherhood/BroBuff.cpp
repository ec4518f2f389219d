/*
 * Works out a boost's figures from its row in the stored brotherhood record, read anew on each
 * call, so a replaced record counts at once.
 */
#include "brotherhood/BroBuff.h"

#include "core/BroRecord.h"
#include "storage/Database.h"

FieldView BroBuff::record() const { return i_.d.db["brotherhood"]["memberBuff"][index]; }

Value BroBuff::percent() const { return safeMultiply(level(), record()["factor"].GetNumber()) / 100; }

bool BroBuff::isUnlocked() const { return i_.d.db["buildings"]["foreignMinistryLv"] >= ministryLevel(); }

Cost BroBuff::cost() const { return broBuffCost(record()); }
