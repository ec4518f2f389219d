#include "battle/BattleRules.h"

#include "battle/Stamina.h"
#include "core/BuffManager.h"
#include "core/Opponents.h"
#include "core/UnitPrices.h"
#include "storage/Database.h"

BattleRules::BattleRules(DataEngine& i) : Feature(i, "battle") { addStaminaPurchase(i); }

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

bool BattleRules::fightFirst(std::string_view id) {
  updateUnitPrice(i_.d.db);
  Encounter encounter = meet(battle::normal, id);
  if (!encounter.defender) return false;
  Battle battle = prepareBattle(encounter);
  BSONObject report = writeReport(encounter, battle, battle.fight(i_.random), i_.random,
                                  {.urid = newGuid(), .validTimestamp = i_.d.serverTime, .stars = 3});
  Field battles = i_.d.db["battles"];
  battles.AddField("attackReports", DataTree::arr());
  battles["attackReports"].Add(report);
  battles["battleCount"] = battles["battleCount"].GetNumber() + 1;
  battles["matchBattling"] = true;
  battles["matchBattlingTime"] = 0;
  battles["matchBattlingUntil"] = i_.d.serverTime;
  i_.d.syncLocalDB();
  return true;
}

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
  return getBattleHonorInfo(encounter.gameSettings,
                            {.attacker = encounter.attacker["battles"]["gloryMedals"].GetNumber(),
                             .defender = encounter.defender["battles"]["gloryMedals"].GetNumber(),
                             .barrackLv = encounter.attacker["buildings"]["barrackLv"].GetNumber()},
                            stars);
}
