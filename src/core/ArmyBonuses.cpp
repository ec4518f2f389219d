/*
 * Starts both armies at their default factors and adds up what each side brings, in fractions, so
 * 30 percent is 0.3. A side's strategies and scrolls raise its own factors or lower the enemy's.
 * Then the floors are applied, and last the scrolls that work for the attacker alone.
 */
#include "core/ArmyBonuses.h"

namespace {

constexpr float kScrollBuff = 0.3f;

struct Floor {
  float ArmyBuffs::*buff;
  float least;
};
// Nothing that the enemy does lowers a factor further.
constexpr Floor kFloors[] = {
    {&ArmyBuffs::atk, 0.3f},   {&ArmyBuffs::atkAccuracy, 0.3f}, {&ArmyBuffs::armor, 0.5f},
    {&ArmyBuffs::atkSpeed, 1}, {&ArmyBuffs::united, 0.3f},      {&ArmyBuffs::morale, 0.3f},
};

void add(PerUnit<UnitBonus<float>>& types, const PerUnit<UnitBonus<Value>>& percent) {
  for (size_t type = 0; type < types.size(); ++type) {
    types[type].health += static_cast<float>(percent[type].health) / 100;
    types[type].atk += static_cast<float>(percent[type].atk) / 100;
  }
}

void change(BuffChange what, float by, ArmyBuffs& own, ArmyBuffs& enemy) {
  if (what.whose == BuffChange::own)
    own.*what.buff += by;
  else
    enemy.*what.buff -= by;
}

// Runs once for each side with `own` and `enemy` swapped; the council's part goes to the `own` of
// both runs.
void apply(const ArmyBonuses& bonuses, float council, ArmyBuffs& own, ArmyBuffs& enemy) {
  own.atk += council;
  for (size_t n = 0; n < kStrategies.size(); ++n)
    change(kStrategies[n].changes, static_cast<float>(bonuses.strategies[n]) / 100, own, enemy);
  for (size_t n = 0; n < kScrollBuffs.size(); ++n)
    if (const ScrollBuff& buff = kScrollBuffs[n];
        bonuses.scrollBuffs[n] && buff.changes.buff && !buff.onlyAttacker)
      change(buff.changes, kScrollBuff, own, enemy);
}

}  // namespace

BothArmyBuffs armyBuffs(const ArmyBonuses& attacker, const ArmyBonuses& defender,
                        const AttackerBonuses& own) {
  BothArmyBuffs both;
  auto& [x, y] = both;
  add(x.types, attacker.items);
  add(y.types, defender.items);
  apply(attacker, own.council, x, y);
  apply(defender, own.council, y, x);
  add(x.types, own.cities);
  add(x.types, own.king);
  // Has to wait until both sides are applied, as each may lower the other: an atk of 1 less 0.9
  // comes back up from 0.1 to 0.3.
  for (ArmyBuffs* side : {&x, &y})
    for (const Floor& floor : kFloors) side->*floor.buff = std::max(side->*floor.buff, floor.least);
  // Comes after the floors, so the attacker gains the full 0.3 even on a factor that was just
  // raised to its floor. An entry with onlyAttacker must name a factor, as it isn't checked for
  // null here.
  for (size_t n = 0; n < kScrollBuffs.size(); ++n)
    if (attacker.scrollBuffs[n] && kScrollBuffs[n].onlyAttacker)
      x.*kScrollBuffs[n].changes.buff += kScrollBuff;
  return both;
}
