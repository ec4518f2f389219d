/*
 * Turns a battle that has been fought into one flat report about both sides. writeReport settles
 * the stars first, since honor, loot, experience and finds all go by them, then adds losses,
 * names, units and buffs. The helpers write into the same report, and addRevenue also reads from
 * it, so it has to run after the loot and the attacker's losses are in. Percentages are written as
 * whole numbers.
 */
#include "combat/Encounter.h"
#include "combat/Estimates.h"
#include "combat/PublicPlayer.h"
#include "core/BroWar.h"

namespace {

// A part of 0.25 becomes 25.
Value hundredths(float part) { return roundEven(part * 100); }

// What a side has lost, under names that begin with "defender" for the one that was attacked.
class Losses {
 public:
  Losses(const Army& army, FieldView unitTable) {
    for (const Legion& legion : army.legions()) {
      std::string_view type = kUnitTypes[legion.type];
      // Borrowed units are only counted. They add nothing to the value or the population, which
      // are for the side's own units.
      if (legion.isBorrowed) {
        borrowed[type] = legion.lost;
        continue;
      }
      units[type] = legion.lost;
      value = safeAdd(value, safeMultiply(legion.lost, legion.price));
      // A type and phase that findUnit does not know takes no room, but its losses still count in
      // units and value.
      const Unit* unit = findUnit(type, legion.phase);
      Value room = unit ? unitTable[unit->name]["population"].GetNumber() : 0;
      population = safeAdd(population, safeMultiply(legion.lost, room));
    }
  }
  BSONObject units = BSONObject::obj(), borrowed = BSONObject::obj();
  Value value = 0, population = 0;
};

void addHonor(const Encounter& encounter, int stars, Field report) {
  FieldView attacker = encounter.attacker;
  BattleHonor honor =
      getBattleHonorInfo(encounter.gameSettings,
                         {.attacker = attacker["battles"]["gloryMedals"].GetNumber(),
                          .defender = encounter.defender["battles"]["gloryMedals"].GetNumber(),
                          .barrackLv = attacker["buildings"]["barrackLv"].GetNumber()},
                         stars);
  // One star is enough for a win of the attacker. Each side gets the number for its own outcome,
  // so the two lines have to test the same condition.
  report["attackerHonorInc"] = stars > 0 ? honor.attackWin : honor.attackLose;
  report["defenderHonorInc"] = stars > 0 ? honor.defenseLose : honor.defenseWin;
}

void addLoot(const BattleLoot& loot, Field report) {
  report["oppLootMoney"] = loot.money.amount;
  // The honor reward is added in full to the money and again to the material. The amounts without
  // it stay in fields of their own.
  report["oppLootMoneyWithReward"] = safeAdd(loot.money.amount, loot.resHonorReward);
  report["moneyLootReduce"] = loot.money.percent;
  report["oppLootMaterial"] = loot.material.amount;
  report["oppLootMaterialWithReward"] = safeAdd(loot.material.amount, loot.resHonorReward);
  report["materialLootReduce"] = loot.material.percent;
  report["oppLootCivRes"] = loot.civRes.amount;
  report["civResLootReduce"] = loot.civRes.percent;
  report["oppLootTimeSand"] = 0;
  report["oppLootGem"] = 0;
}

void addRevenue(Field report) {
  // Civilization resources count tenfold. With 500 money, 300 material and 20 of these, raw is 500
  // + 300 + 200 = 1000; at a cost of 400 the relative revenue is 600 and the ratio 150.
  Value raw = safeAdd(
      safeAdd(report["oppLootMoneyWithReward"].GetNumber(), report["oppLootMaterialWithReward"].GetNumber()),
      safeMultiply(10, report["oppLootCivRes"].GetNumber()));
  Value cost = report["warValue"].GetNumber(), relative = safeAdd(raw, -cost);
  report["rawRevenue"] = raw;
  report["relativeRevenue"] = relative;
  // A battle that cost nothing would divide by zero, so its ratio is set to 100.
  report["revenueRatio"] =
      cost < 1 ? 100 : hundredths(static_cast<float>(relative) / static_cast<float>(cost));
}

BSONObject buffList(const ArmyBuffs& buffs) {
  BSONObject list = BSONObject::obj();
  for (size_t type = 0; type < kUnitTypes.size(); ++type) {
    std::string name(kUnitTypes[type]);
    // The part for the whole army and that for the type are added, and 1 is the state without a
    // buff: a sum of 1.25 is listed as 25.
    list[name + "AtkBuff"] = hundredths(buffs.atk + buffs.types[type].atk - 1);
    list[name + "HealthBuff"] = hundredths(buffs.health + buffs.types[type].health - 1);
  }
  return list;
}

// Those who fought: of a defender's army a part may not have been ready.
BSONObject unitsOf(const Army& army, FieldView units) {
  // Phases and stars come from the player's data, the numbers from the battle. All numbers are set
  // to 0 first, so a type without a legion shows 0 and not what he owns at home.
  BSONObject all = publicUnits(units);
  for (Field unit : Field(all))
    if (unit["own"]) unit["own"] = 0;
  for (const Legion& legion : army.legions())
    all[legion.isBorrowed ? "broArmy" : kUnitTypes[legion.type]]["own"] = legion.own;
  return all;
}

}  // namespace

BSONObject writeReport(const Encounter& encounter, const Battle& battle, const Battle::Result& result,
                       Random& random, const ReportDetails& details) {
  const auto& [mode, attacker, defender] = std::tie(encounter.mode, encounter.attacker, encounter.defender);
  // Stars given in the details take the place of those of the battle. Everything below has to use
  // this value and not result.stars, or the parts of the report would contradict each other.
  int stars = details.stars.value_or(result.stars);
  BSONObject report = BSONObject::obj();
  if (encounter.ignoresShield) report["ignoreShield"] = true;
  report["attackerTotalValue"] = result.attacker.value();
  report["defenderTotalValue"] = result.defender.value();
  report["attackerLostPercentage"] = hundredths(result.attacker.lostPart());
  // Only the defender's percentage is capped by the settings; the attacker's is shown as it is.
  report["defenderLostPercentage"] =
      std::min(battle.settings.maxSingleLostPercentage, hundredths(result.defender.lostPart()));
  report["bazinga"] = defender["battles"]["bazinga"].b();
  report["validTimestamp"] = details.validTimestamp;
  report["urid"] = details.urid;
  report["stars"] = stars;
  if (mode.name == battle::campaign.name) report["battleID"] = defender["playerInfo"]["battleID"].text();
  if (mode.honor) addHonor(encounter, stars, report);
  addLoot(
      getBattleLootInfo({attacker, defender, encounter.gameSettings, encounter.now, encounter.isNationWar},
                        mode, stars, random),
      report);
  report["expGained"] = getBattleExpInfo(encounter.gameSettings, mode, stars);
  Finds finds;
  // Things are found only in a mode that has them, after a win, and if the encounter brings a
  // function for it. Otherwise the empty finds are written, so both fields are there in any case.
  if (mode.findsThings && stars > 0 && encounter.finds) finds = encounter.finds(stars);
  report["lootScrolls"] = finds.scrolls;
  report["lootItems"] = finds.items;

  Losses ours(result.attacker, encounter.unitTable), theirs(result.defender, encounter.unitTable);
  report["warValue"] = ours.value;
  report["populationRelease"] = ours.population;
  report["unitsLost"] = ours.units;
  report["broUnitsLost"] = ours.borrowed;
  report["defenderWarValue"] = theirs.value;
  report["defenderPopulationRelease"] = theirs.population;
  report["defenderUnitsLost"] = theirs.units;
  report["defenderBroUnitsLost"] = theirs.borrowed;

  bool isNormal = mode.name == battle::normal.name;
  report["handled"] = false;
  report["canRevenge"] = isNormal;
  if (isNormal) report["broRevengeRequested"] = false;
  // A revenge taken for a brotherhood is known by the flag on the defender's record, which also
  // carries the id of the report it answers.
  if (mode.name == battle::target.name && defender["isBroRevenge"].b()) {
    report["attackerUBID"] = attacker["interact"]["ubid"].text();
    report["isBroRevenge"] = true;
    report["broURID"] = defender["broURID"].text();
  }
  // Reads the loot with rewards and warValue back from the report, so it can't move above them.
  addRevenue(report);
  report["defenderName"] = defender["playerInfo"]["username"].text();
  report["attackerName"] = attacker["playerInfo"]["username"].text();
  report["defenderPlayerInfo"] = publicPlayerInfo(defender);
  report["attackerPlayerInfo"] = publicPlayerInfo(attacker);
  report["attackerUnits"] = unitsOf(result.attacker, attacker["units"]);
  report["defenderUnits"] = unitsOf(result.defender, defender["units"]);
  report["attackerBuffList"] = buffList(battle.buffs.attacker);
  report["defenderBuffList"] = buffList(battle.buffs.defender);
  report["mode"] = mode.name;
  report["oppID"] = encounter.oppID;
  // Both brotherhoods are named only for a battle of their war, while that war is on and the
  // opponent is known by an id.
  if (FieldView brotherhood = attacker["brotherhood"], opponent = brotherhood["oppBro"];
      mode.name == battle::broWar.name && broWar::status(brotherhood) == broWar::atWar &&
      opponent.HasField("ubid")) {
    report["ubid"] = attacker["interact"]["ubid"].text();
    report["oppUBID"] = opponent["ubid"].text();
  }
  // A council that weakens the attack is shown as 0, not as a negative number.
  report["councilAtkBuff"] = std::max<Value>(0, hundredths(encounter.own.council));
  return report;
}
