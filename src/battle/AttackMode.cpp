/*
 * Describes two kinds of attack on players as rows of data and functions, which the common code in
 * Attacks reads without knowing the kind. One takes its opponents from i.battle.matches, one after
 * the other; the other has a single opponent in i.opponents.targetPlayer and no way to a next one.
 */
#include "battle/AttackMode.h"

#include "battle/BattleRules.h"
#include "battle/Stamina.h"
#include "core/Goods.h"
#include "core/Membership.h"
#include "core/Opponents.h"
#include "storage/Database.h"

namespace {

// Who avenges a friend is thanked for it, however the battle has ended.
void thankAvenger(DataEngine& i, FieldView report) {
  // Runs in Attacks::count, behind the same isFirst as the price, so the coins come when the
  // battle is paid.
  if (report["isBroRevenge"].b())
    earnBroCoins(i, i.d.db["gameSettings"]["broControl"]["revengeMulti"].GetNumber());
}

}  // namespace

namespace attack {

// The first battle, which is fought on the device, counts as `fought` but not as `asked`. It also
// calls leave untested, so a row with isMatch needs one.
const AttackMode normal{.battle = battle::normal,
                        .title = "MatchBattle",
                        .sentences = "Normal",
                        .tellsCouncil = true,
                        .next = [](DataEngine& i, std::string shown) { return i.battle.matches.next(shown); },
                        .searchPrice =
                            [](const DataEngine& i) {
                              return Cost{{good::timeSand, getMatchTS(i)}};
                            },
                        .leave = [](DataEngine& i) { i.battle.matches.release(); },
                        .searched = {"FindMatch"},
                        .isOneSearch = true,
                        .price = attackStamina,
                        .counters = {"battles.battleCount", "playerInfo.matchBattleCount"},
                        .fought = deed::matchBattle,
                        .asked = deed::matchRequest,
                        .chest = "match",
                        .isMatch = true};

// Without isMatch and chest, a revenge touches neither streak nor win rate and earns no chest.
const AttackMode target{.battle = battle::target,
                        .title = "Revenge",
                        .isRevenge = true,
                        .sentences = "Normal",
                        .tellsCouncil = true,
                        .gone = "RevengeGone",
                        .leave = [](DataEngine& i) { i.opponents.targetPlayer = {}; },
                        // Whoever is looked for is found once: a revenge can't wait for stamina.
                        .whyNot = [](const DataEngine& i) { return i.goods.lacking(attackStamina(i)); },
                        .price = attackStamina,
                        .asked = deed::targetBattle,
                        .follow = thankAvenger};

}  // namespace attack
