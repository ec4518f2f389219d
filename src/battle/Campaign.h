// Battles against armies of the past: some each day, for nothing. After the last one the campaign is closed for a
// day, which gems can end.
#pragma once

#include "battle/AttackMode.h"
#include "battle/BattleWay.h"

Value getAICampaignMax(const DataEngine& i);         // battles a day
Value getAICampaignChanceLeft(const DataEngine& i);  // of them
Value getAICampaignCountdown(const DataEngine& i);   // milliseconds; 0: it is open
void addCampaign(DataEngine& i);                     // what gems buy

// How far a player has come in the battles that can be won once, in any player's data.
enum class BattleStatus { won = 1, available = 2, locked = 3 };
BattleStatus getBattleStatus(FieldView player, Value battleIndex);

namespace attack {
extern const AttackMode campaign;
}
namespace way {
extern const BattleWay campaign;
}
