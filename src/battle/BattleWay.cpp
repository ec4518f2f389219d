/*
 * Gives the entrance its card for normal matches; whether it is open, what it asks and what a
 * press does are left to the search, called with attack::normal.
 */
#include "battle/BattleWay.h"

#include "battle/BattleRules.h"
#include "core/Format.h"
#include "storage/LngManager.h"

namespace way {

const BattleWay match{
    .name = "MatchBattle",
    .line =
        [](const DataEngine& i) {
          return i.lng.getText("MatchBattleHint", {getNumberText(getMatchTS(i), i.lng)});
        },
    .whyNot = [](const DataEngine& i) { return i.battle.search.whyNot(attack::normal); },
    .question = [](const DataEngine& i) { return i.battle.search.question(attack::normal); },
    .enter = [](DataEngine& i) { return i.battle.search.begin(attack::normal); }};

}  // namespace way
