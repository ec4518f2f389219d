// Who loots much in a day gets less and less of it. Also: how many of his battles a player wins.
#pragma once

#include "core/Period.h"

// The part of further loot that he gets today, 0 to 1. `playerInfo` is anybody's.
float getMoneyReduce(FieldView playerInfo, Value now);
float getMaterialReduce(FieldView playerInfo, Value now);

// The same for time sand that he gains at play. Its limits are those of the settings, whatever his palace.
float getTimeSandReduce(FieldView gameSettings, Value gained);
Value getTimeSandGained(FieldView playerInfo, Value now);  // today

// Counts what he has looted. The first loot of a day brings the limits of the settings for his palace.
void addLootMoneyStat(Field playerInfo, FieldView gameSettings, Value now, Value amount);
void addLootMaterialStat(Field playerInfo, FieldView gameSettings, Value now, Value amount);
void addLootTimeSandStat(Field playerInfo, FieldView gameSettings, Value now, Value amount);

// In percent, of his last battles against players; 65 until enough of them are known.
Value getWinRate(FieldView playerInfo);
void addRateBattleResult(Field playerInfo, Value stars);
