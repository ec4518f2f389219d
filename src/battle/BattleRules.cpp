/*
 * Brings the parts of battle together: the constructor registers modes and ways, start and frame
 * pass control to the parts, and the rest answers questions about a battle. These answers rest on
 * meet, which joins the player's data and an opponent's into an Encounter. prepare makes a Battle
 * of it, while loot and honor work out what a given number of stars would bring without fighting.
 */
#include "battle/BattleRules.h"

#include "battle/Campaign.h"
#include "battle/Shield.h"
#include "battle/Stamina.h"
#include "core/BuffManager.h"
#include "core/Opponents.h"
#include "core/StartOptions.h"
#include "engine/Platform.h"
#include "storage/Database.h"

BattleRules::BattleRules(DataEngine& i) : Feature(i, "battle") {
  // mode finds only what was added here or by another folder; Attacks::count neither charges nor
  // counts a battle whose mode it can't find.
  add(attack::normal);
  add(attack::target);
  add(attack::campaign);
  add(attack::arena);
  add(way::match);
  add(way::campaign);
  add(way::arena);
  add(way::expedition);
  addStaminaPurchase(i);
  addCampaign(i);
}

void BattleRules::start() {
  attacks.start();
  i_.platform.game().start(resumeShield(i_));
}

void BattleRules::frame(double) {
  attacks.frame();
  arena.frame();
  expedition.frame();
}

// Names come from reports as well, so an unknown one gives null and callers test for it.
const AttackMode* BattleRules::mode(std::string_view name) const {
  auto found =
      std::ranges::find_if(modes_, [&](const AttackMode* mode) { return mode->battle.name == name; });
  return found == modes_.end() ? nullptr : *found;
}

const BattleWay* BattleRules::way(std::string_view name) const {
  auto found = std::ranges::find(ways_, name, &BattleWay::name);
  return found == ways_.end() ? nullptr : *found;
}

// An id that isn't found leaves defender empty and raises no alarm: fightFirst, loot and honor
// test it before they go on.
Encounter BattleRules::meet(const BattleMode& mode, std::string_view id) const {
  FieldView db = i_.d.db, opponent = i_.opponents.find(mode.name, id);
  return {.mode = mode,
          .attacker = db,
          .defender = opponent,
          .oppID = std::string(id),
          .gameSettings = db["gameSettings"],
          .unitTable = db["Units"],
          .now = i_.d.serverTime,
          .own = i_.bm.attackerBonuses(),
          .isNationWar = i_.opponents.isAtWar(opponent["playerInfo"]["nation"].str())};
}

Battle BattleRules::prepare(const Encounter& encounter) const {
  Battle battle = prepareBattle(encounter);
  // The bonuses are worked out here, so the log for debugging can show them for both sides before
  // the fight.
  if (i_.options.allowDebug)
    for (auto [player, buffs] : {std::pair(encounter.attacker, &battle.buffs.attacker),
                                 {encounter.defender, &battle.buffs.defender}})
      i_.platform.log.info(printBuff(*buffs, player["playerInfo"]["username"].str()));
  return battle;
}

std::vector<Report> BattleRules::reports(Report::Side side) const {
  std::vector<Report> reports;
  FieldView all =
      FieldView(i_.d.db)["battles"][side == Report::attacker ? "attackReports" : "defenseReports"];
  // Goes from the last report to the first, so the latest filed comes first. Those not handled are
  // left out: their battle isn't over for the player, and the list would give away its end.
  for (Value n = all.Count(); n-- > 0;)
    if (all[n]["handled"].b()) reports.emplace_back(i_, side, all[n]["urid"].str());
  return reports;
}

// The stars are the caller's assumption, so a panel can ask for 1, 2 and 3 in turn. Without an
// opponent the result is empty.
BattleLoot BattleRules::loot(const BattleMode& mode, std::string_view id, int stars) const {
  Encounter encounter = meet(mode, id);
  if (!encounter.defender) return {};
  return getBattleLootInfo({.attacker = encounter.attacker,
                            .opponent = encounter.defender,
                            .gameSettings = encounter.gameSettings,
                            .now = encounter.now,
                            .isNationWar = encounter.isNationWar},
                           mode, stars, i_.random);
}

BattleHonor BattleRules::honor(const BattleMode& mode, std::string_view id, int stars) const {
  Encounter encounter = meet(mode, id);
  if (!encounter.defender) return {};
  // Compares the medals of both sides, but takes the barrack's level from the attacker alone.
  return getBattleHonorInfo(encounter.gameSettings,
                            {.attacker = encounter.attacker["battles"]["gloryMedals"].GetNumber(),
                             .defender = encounter.defender["battles"]["gloryMedals"].GetNumber(),
                             .barrackLv = encounter.attacker["buildings"]["barrackLv"].GetNumber()},
                            stars);
}
