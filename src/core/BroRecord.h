// The record of a brotherhood: the player's own (`brotherhood`), an opponent's, or one on the server. Only the
// server changes it.
#pragma once

#include "core/Cost.h"
#include "core/DataEngine.h"
#include "core/Refusal.h"

// Puts what the server has sent in the place of the player's one. Of its tables those that the player has stay.
void replaceBroData(DataEngine& i, FieldView newBroData);
void installBroData(DataEngine& i, FieldView wholeBroData);  // with its tables, for who had none
inline constexpr std::array<std::string_view, 3> kBroTables{"BrotherhoodLv", "Barrack", "Units"};

// Its president comes first, then who has most.
enum class MembersBy { contribution, gloryMedals, warPoints };
std::vector<FieldView> broMembers(FieldView brotherhood, MembersBy by = MembersBy::contribution);

// Towards the next level, 0 to 1. All brotherhoods have the same table, which lies in the player's own record.
float broLvProcess(FieldView brotherhood, FieldView table);

// A price of its own goods, such as `good::broMoney`, held against any record.
Refusal lackingIn(FieldView brotherhood, const Cost& cost);
void takeFrom(Field brotherhood, const Cost& cost);

// From the treasury, for the next level of a boost. Its last price is that of the brotherhood's level.
Cost broBuffCost(FieldView buff);
// Of one. The brotherhood has no palace that would make items dearer.
Value broSellPrice(FieldView tables, std::string_view id, int level = 1);
