/*
 * Shows a card for each kind of unit that the estimate puts above zero. The callback returns false
 * for the others, and the list goes back to its start for the new opponent.
 */
#include "battle/TroopList.h"

#include "combat/Estimates.h"

void TroopList::set(FieldView opponent) {
  fill(getBattleUnitsInfo(opponent), [](UnitCard& card, const SeenUnits& seen) {
    if (seen.own <= 0) return false;
    card.set({.type = seen.type,
              .phase = seen.unitPhase,
              .lent = seen.isBorrowed,
              .own = seen.own,
              .star = seen.star,
              .atk = seen.atk,
              .health = seen.health});
    return true;
  });
  toStart();
}
