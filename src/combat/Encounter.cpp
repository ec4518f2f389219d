/*
 * Gets two players' data ready for a Battle. prepareBattle() gathers the strategies, scrolls and
 * items of each side, hands both sets to armyBuffs() together, and builds the armies with the
 * buffs that come out. findsOf() wraps a Loot as a function of the stars won.
 */
#include "combat/Encounter.h"

#include "combat/Estimates.h"
#include "core/Spells.h"
#include "core/UnitItemBuff.h"

namespace {

bool isOn(FieldView flag) { return flag.b() || flag == 1; }

ArmyBonuses bonusesOf(FieldView player, const Encounter& encounter) {
  ArmyBonuses bonuses;
  FieldView strategies = player["strategies"];
  for (size_t n = 0; n < kStrategies.size(); ++n) {
    FieldView strategy = strategies[kStrategies[n].name];
    if (isOn(strategy["valid"]))
      bonuses.strategies[n] = toInt(roundEven(strategyEffect(strategy["strength"].GetNumber())));
  }
  // Filled in the order of kScrollBuffs; hasScrollBuff() relies on the same positions.
  for (size_t n = 0; n < kScrollBuffs.size(); ++n)
    bonuses.scrollBuffs[n] = isSpellActive(player, kScrollBuffs[n].name, encounter.now);
  bonuses.items = getUnitItemBuffs(player, encounter.gameSettings, encounter.now);
  return bonuses;
}

bool hasScrollBuff(const ArmyBonuses& bonuses, std::string_view name) {
  auto found = std::ranges::find(kScrollBuffs, name, &ScrollBuff::name);
  return bonuses.scrollBuffs.at(static_cast<size_t>(found - kScrollBuffs.begin()));
}

}  // namespace

std::function<Finds(int stars)> findsOf(Loot loot, const BattleMode& mode) {
  // The function owns its Loot, and `mutable` lets the calls change it. Only a view of the mode's
  // name is kept, so that text must outlive the function.
  return [loot = std::move(loot), name = mode.name](int stars) mutable {
    Finds finds;
    for (const std::string& id : loot.getScroll(name, stars)) finds.scrolls.Add(id);
    for (const std::string& id : loot.getItem(name, stars)) finds.items.Add(id);
    return finds;
  };
}

Battle prepareBattle(const Encounter& encounter) {
  ArmyBonuses attacker = bonusesOf(encounter.attacker, encounter),
              defender = bonusesOf(encounter.defender, encounter);
  BothArmyBuffs buffs = armyBuffs(attacker, defender, encounter.own);
  BattleSettings settings(encounter.gameSettings, encounter.mode);
  // The attacker fights at full strength, the defender with the readyPart() of his units.
  Battle battle{.attacker = Army(encounter.attacker["units"], buffs.attacker, settings),
                .defender = Army(encounter.defender["units"], buffs.defender, settings,
                                 readyPart(encounter.defender["playerInfo"])),
                .settings = settings,
                .buffs = buffs};
  // The Army constructor is given only the buffs, so the two spells that return damage are set
  // afterwards.
  for (auto [army, bonuses] : {std::pair(&battle.attacker, &attacker), {&battle.defender, &defender}}) {
    army->isVengefulSpirit = hasScrollBuff(*bonuses, "VengefulSpirit");
    army->isRequiemofSouls = hasScrollBuff(*bonuses, "RequiemofSouls");
  }
  return battle;
}
