#include "king/CtlKingAdvantageUI2.h"

void KingRules::addPanels(UIEngine& u) { u.add<CtlKingAdvantageUI2>(); }
