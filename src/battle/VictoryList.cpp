/*
 * Writes one loot estimate into the rows; all of them use the same result, so their amounts belong
 * together.
 */
#include "battle/VictoryList.h"

#include "battle/BattleRules.h"
#include "core/Format.h"
#include "core/GoodNames.h"
#include "storage/Database.h"

void VictoryList::set(const AttackMode& mode, std::string_view id, bool isAtWar) {
  BattleLoot loot = i.battle.loot(mode.battle, id);
  auto show = [&](IconAmount& row, Value amount, Value reward = 0) {
    std::string number = getNumberText(amount, i.lng);
    if (isAtWar) number = getRedText(number);  // more than in peace
    // The reward stays apart: 500 with a reward of 50 reads 500 + 50, the latter in green.
    if (reward > 0) number += " + " + getGreenNumberText(reward, i.lng);
    row.set(std::move(number));
    // A mode without loot hides the resource rows, while experience stays.
    row.show(mode.battle.loot != BattleMode::none);
  };
  show(money_, loot.money.amount, loot.resHonorReward);
  show(material_, loot.material.amount, loot.resHonorReward);
  show(civRes_, loot.civRes.amount);
  Value exp = getBattleExpInfo(i.d.db["gameSettings"], mode.battle, 3);
  exp_.set([this, exp] { return getAmountText(i, {&good::exp}, "+" + getNumberText(exp, i.lng)); });
}
