/*
 * Registers the two king panels with the UI engine it is given.
 */
#include "king/CtlKingAdvantageUI2.h"
#include "king/CtlKingChestUI.h"

void KingRules::addPanels(UIEngine& u) {
  u.add<CtlKingAdvantageUI2>();
  u.add<CtlKingChestUI>();
}
