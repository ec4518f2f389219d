// The record of a brotherhood: the player's own (`brotherhood`), an opponent's, or one on the server. Only the server
// changes it.
#pragma once

#include "core/DataEngine.h"

// Puts what the server has sent in the place of the player's one. Tables that it does not hold stay.
void replaceBroData(DataEngine& i, FieldView newBroData);

// Its president comes first, then who has most.
enum class MembersBy { contribution, gloryMedals, warPoints };
std::vector<FieldView> broMembers(FieldView brotherhood, MembersBy by = MembersBy::contribution);

// Towards the next level, 0 to 1. All brotherhoods have the same table, which lies in the player's own record.
float broLvProcess(FieldView brotherhood, FieldView table);
