/*
 * Fills the lines of the head from the opponent's record, the honour at stake and the state of war
 * between both nations.
 */
#include "battle/OpponentHead.h"

#include "battle/BattleRules.h"
#include "core/Format.h"
#include "core/Opponents.h"
#include "storage/Database.h"

void OpponentHead::set(const AttackMode& mode, std::string_view id, FieldView opponent) {
  PlayerLine::Player player = PlayerLine::read(opponent["playerInfo"]);
  // The brotherhood stands beside playerInfo in the record, so its name and emblem are added after
  // that was read.
  if (FieldView brotherhood = opponent["brotherhood"]) {
    player.brotherhood = brotherhood["brotherhoodName"].text();
    player.emblem = brotherhood["brotherhoodIcon"].text();
  }
  player_.set(player);

  BattleHonor honor = i.battle.honor(mode.battle, id);
  honor_.show(mode.battle.honor);
  // Keeps its own copy of honor, as the local one is gone once set() returns.
  honor_.set([this, honor] {
    return getGreenText(getSignedNumberText(honor.attackWin, i.lng)) + " / " + text("Lose") +
           getRedText(getNumberText(honor.attackLose, i.lng));
  });
  eta_.set("ETA3"_t);

  war_.show(i.opponents.isAtWar(player.nation));
  war_.home.set(i.d.db["playerInfo"]["nation"].str());
  war_.enemy.set(player.nation);
}
