// The way to the real-time map: a card of the battle entrance.
#pragma once

#include "battle/BattleWay.h"

namespace way {
extern const BattleWay arenaList;
}
